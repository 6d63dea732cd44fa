import type { FastifyInstance } from "fastify";
import { drawPicture } from "./picture";

/**
 * The addresses of what AI orders come to. A sound and a film lie beside the announcement's pictures: every order gets
 * the same ones.
 */
export const resultFiles = {
  picture: (origin: string, seed: number) => `${origin}/sandbox/results/${seed}.png`,
  sound: (origin: string) => `${origin}/sandbox/media/tone.mp3`,
  film: (origin: string) => `${origin}/sandbox/media/advert.webm`,
};

export function serveResults(server: FastifyInstance) {
  server.get<{ Params: { seed: string } }>("/sandbox/results/:seed.png", (request, reply) =>
    reply.type("image/png").send(drawPicture(Number(request.params.seed) || 0)),
  );
}
