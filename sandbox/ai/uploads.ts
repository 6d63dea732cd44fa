import { createHash, randomBytes } from "node:crypto";
import type { FastifyInstance } from "fastify";
import { refuse } from "../http/replies";

interface Upload {
  /** Must be sent with the file. The link alone isn't enough. */
  token: string;
  /** The file's original name, if known. */
  name: string;
  /** Empty until the file has arrived, like the other fields. */
  etag: string;
  proof: string;
  type: string;
  bytes: Buffer;
}

/** Recordings can have up to 95 MiB. */
const MAX_BYTES = 100_000_000;
const PROOF_LIFETIME_MS = 300_000;

const uploads = new Map<string, Upload>();

/** Returns an upload link for each file. */
export function issueUploads(origin: string, count: number, name = "") {
  return Array.from({ length: count }, () => {
    const id = randomBytes(9).toString("hex");
    const token = randomBytes(9).toString("hex");
    uploads.set(id, { token, name, etag: "", proof: "", type: "", bytes: Buffer.alloc(0) });
    return {
      id,
      key: `uploads/${id}`,
      putUrl: `${origin}/sandbox/uploads/${id}`,
      method: "PUT",
      headers: { "X-Upload-Token": token },
      /** For clients that send no headers: the token is part of the address. */
      openUrl: `${origin}/sandbox/uploads/${id}?token=${token}`,
    };
  });
}

/** Refuses the order if a file is missing. */
export function checkUploads(ids: readonly string[]) {
  if (!ids.every((id) => uploads.get(id)?.etag)) refuse("لم تصل جميع الملفات. أعد إرفاقها.");
}

/** The uploaded file with this id. */
export function findUpload(id: string) {
  const upload = uploads.get(id);
  return upload?.etag ? upload : undefined;
}

export const provesUpload = (id: string, proof: unknown) => Boolean(proof) && findUpload(id)?.proof === proof;

/** Accepts files as raw bytes, without the app's own headers. */
export function serveUploads(server: FastifyInstance) {
  server.register(async (files) => {
    files.removeAllContentTypeParsers();
    files.addContentTypeParser("*", { parseAs: "buffer" }, (_request, body, next) => next(null, body));
    files.put<{ Params: { id: string }; Querystring: { token?: string } }>(
      "/sandbox/uploads/:id",
      { bodyLimit: MAX_BYTES },
      (request, reply) => {
        const upload = uploads.get(request.params.id);
        const isTokenValid = upload?.token === (request.headers["x-upload-token"] ?? request.query.token);
        const file = request.body;
        if (!upload || !isTokenValid || request.headers.authorization) return reply.code(403).send();
        if (!Buffer.isBuffer(file) || file.length === 0) return reply.code(400).send();
        upload.etag = `"${createHash("md5").update(file).digest("hex")}"`;
        upload.proof = randomBytes(9).toString("hex");
        upload.type = String(request.headers["content-type"]);
        upload.bytes = file;
        return reply.header("etag", upload.etag).send({
          ok: true,
          uploadId: request.params.id,
          remoteUrl: `uploads/${request.params.id}`,
          uploadProof: upload.proof,
          proofExpiresAt: new Date(Date.now() + PROOF_LIFETIME_MS).toISOString(),
        });
      },
    );
    files.get<{ Params: { id: string } }>("/sandbox/uploads/:id", (request, reply) => {
      const upload = findUpload(request.params.id);
      return upload ? reply.type(upload.type).send(upload.bytes) : reply.code(404).send();
    });
  });
}
