import type { FastifyInstance, FastifyReply } from "fastify";

export interface PushEvent {
  action: "receive" | "tap";
  title: string;
  body: string;
  data: Record<string, unknown>;
  identifier: string;
  /** Epoch ms: when it was sent. */
  date: number;
}

const listeners = new Set<FastifyReply["raw"]>();

/** Sends notifications to the open browser pages, in place of a push service. */
export function serveEvents(server: FastifyInstance) {
  server.get("/sandbox/events", (_request, reply) => {
    reply.hijack();
    const stream = reply.raw;
    stream.writeHead(200, {
      "content-type": "text/event-stream",
      "cache-control": "no-cache",
      "access-control-allow-origin": "*",
    });
    stream.write(": connected\n\n");
    listeners.add(stream);
    stream.on("close", () => listeners.delete(stream));
  });
}

/** Returns the number of pages that got the event. */
export function push(event: PushEvent): number {
  for (const stream of listeners) stream.write(`data: ${JSON.stringify(event)}\n\n`);
  return listeners.size;
}
