export type Reply = Record<string, unknown>;

/** A reply of raw bytes, which are described in the headers. */
export class FileReply {
  constructor(
    readonly bytes: Buffer,
    readonly headers: Record<string, string | number>,
  ) {}
}

export const SESSION_REJECTED = 24;

/** Thrown to refuse a request. Every refusal has a result code and an Arabic text. */
export class Refusal extends Error {
  constructor(
    readonly httpStatus: number,
    readonly reply: Reply,
  ) {
    super(String(reply.error));
  }
}

export function done(fields: Reply = {}): Reply {
  return { success: true, RC: 1, ...fields };
}

export function refuse(error: string, fields: Reply = {}, httpStatus = 200): never {
  throw new Refusal(httpStatus, { success: false, RC: 5, error, ...fields });
}
