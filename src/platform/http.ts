/** The target's own HTTP client, looked up at every call so that a test can put another in its place. */
export const httpFetch: typeof fetch = (input, init) => fetch(input, init);

export type HttpReply = Pick<Response, "status" | "ok" | "headers" | "arrayBuffer" | "text" | "json">;

/** The reply, whose body tells of each piece as it arrives. Expo's client on the phone streams as a browser does. */
export function withHeardBody(reply: Response, onPiece: (piece: Uint8Array) => void): HttpReply {
  async function readPieces(take: (piece: Uint8Array) => void): Promise<void> {
    const reader = reply.body?.getReader();
    for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
      onPiece(piece.value);
      take(piece.value);
    }
  }

  async function text(): Promise<string> {
    const decoder = new TextDecoder();
    let read = "";
    await readPieces((piece) => {
      read += decoder.decode(piece, { stream: true });
    });
    return read + decoder.decode();
  }

  async function arrayBuffer(): Promise<ArrayBuffer> {
    const pieces: Uint8Array[] = [];
    await readPieces((piece) => pieces.push(piece));
    const bytes = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
    let end = 0;
    for (const piece of pieces) {
      bytes.set(piece, end);
      end += piece.length;
    }
    return bytes.buffer;
  }

  const { status, ok, headers } = reply;
  return { status, ok, headers, text, json: async () => JSON.parse(await text()), arrayBuffer };
}
