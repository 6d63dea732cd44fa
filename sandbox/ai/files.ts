import type { FastifyInstance } from "fastify";
import { drawPicture } from "./picture";

const SONG = "/sandbox/media/song.mp3";

/**
 * The addresses of the results of AI orders. All orders get the same sound and video, which are stored beside the
 * announcement's pictures. The links to songs expire.
 */
export const resultFiles = {
  picture: (origin: string, seed: number) => `${origin}/sandbox/results/${seed}.png`,
  sound: (origin: string, expiresAt: string) => `${origin}/sandbox/results/song.mp3?until=${expiresAt}`,
  video: (origin: string) => `${origin}/sandbox/media/advert.webm`,
};

export function serveResults(server: FastifyInstance) {
  server.get<{ Params: { seed: string } }>("/sandbox/results/:seed.png", (request, reply) =>
    reply.type("image/png").send(drawPicture(Number(request.params.seed) || 0)),
  );
  server.get<{ Querystring: { until?: string } }>("/sandbox/results/song.mp3", (request, reply) =>
    Date.parse(request.query.until ?? "") > Date.now() ? reply.redirect(SONG) : reply.code(403).send(),
  );
}
