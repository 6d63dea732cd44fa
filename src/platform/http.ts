/** The global `fetch` of the phone or the browser, looked up at every call so that a test can replace it. */
export const httpFetch: typeof fetch = (input, init) => fetch(input, init);

export interface HttpReply extends Pick<Response, "status" | "ok" | "headers" | "text" | "json"> {
  /** Calls `onBytes` with the number of bytes received so far. */
  arrayBuffer: (onBytes?: (count: number) => void) => Promise<ArrayBuffer>;
}

/** Such a reply isn't the server's: a Wi-Fi network that requires a sign-in answers every request with its own page. */
export const isWebPage = (contentType: string): boolean => /^text\/html/i.test(contentType);

/** Calls `take` with each piece of the body as it arrives. Expo's `fetch` on the phone streams like a browser's. */
export async function readPieces({ body }: Response, take: (piece: Uint8Array) => unknown): Promise<void> {
  const reader = body?.getReader();
  for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
    await take(piece.value);
  }
}

/** Stops loading a reply that isn't needed. Expo's `fetch` can only stop a body that is being read. */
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

/** Returns the reply. While its body is read, `onPiece` is called with each piece as it arrives. */
export function withPieceListener(reply: Response, onPiece: (piece: Uint8Array) => void): HttpReply {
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
