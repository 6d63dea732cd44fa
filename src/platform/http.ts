/** The target's own HTTP client, looked up at every call so that a test can put another in its place. */
export const httpFetch: typeof fetch = (input, init) => fetch(input, init);

export interface HttpReply extends Pick<Response, "status" | "ok" | "headers" | "text" | "json"> {
  /** Tells how many bytes have come so far. */
  arrayBuffer: (onBytes?: (count: number) => void) => Promise<ArrayBuffer>;
}

/** A network that wants a sign-in of its own first answers every request with its page. */
export const isWebPage = (contentType: string): boolean => /^text\/html/i.test(contentType);

/** Gives the body's pieces as they arrive. Expo's client on the phone streams as a browser does. */
export async function readPieces({ body }: Response, take: (piece: Uint8Array) => unknown): Promise<void> {
  const reader = body?.getReader();
  for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
    await take(piece.value);
  }
}

/** Spares the rest of a reply that isn't wanted. The phone's client stops only a body that is being read. */
export async function dropReply({ body }: Response): Promise<void> {
  const reader = body?.getReader();
  await reader?.read();
  await reader?.cancel();
}

export function joinPieces(pieces: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0));
  let end = 0;
  for (const piece of pieces) {
    bytes.set(piece, end);
    end += piece.length;
  }
  return bytes;
}

/** The reply, whose body tells of each piece as it arrives. */
export function withHeardBody(reply: Response, onPiece: (piece: Uint8Array) => void): HttpReply {
  async function text(): Promise<string> {
    const decoder = new TextDecoder();
    let read = "";
    await readPieces(reply, (piece) => {
      onPiece(piece);
      read += decoder.decode(piece, { stream: true });
    });
    return read + decoder.decode();
  }

  async function arrayBuffer(onBytes?: (count: number) => void): Promise<ArrayBuffer> {
    const pieces: Uint8Array[] = [];
    let count = 0;
    await readPieces(reply, (piece) => {
      onPiece(piece);
      pieces.push(piece);
      count += piece.length;
      onBytes?.(count);
    });
    return joinPieces(pieces).buffer;
  }

  const { status, ok, headers } = reply;
  return { status, ok, headers, text, json: async () => JSON.parse(await text()), arrayBuffer };
}
