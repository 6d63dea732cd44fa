/*
 * Asks the bridge for an order, fetches its picture, lets the renderer do the task and reports the
 * result or the error before asking again. Files cross the bridge in both directions as Base64
 * pieces, and the latest picture is kept for orders that use it again.
 */
import { base64ToBytes, bytesToBase64 } from "../../../../lib/base64";
import { drawStyle, makeVideo, probePicture } from "../renderer";
import { PIECE_BYTES, type PageBridge, type PageFile, type PageOrder } from "./pageBridge";

/** Runs the app's orders one after the other, as long as the page is open. */
export async function servePageOrders(bridge: PageBridge): Promise<never> {
  let kept = { uri: "", picture: new Blob() };

  async function pictureOf(order: PageOrder): Promise<Blob> {
    if (kept.uri !== order.pictureUri) {
      const { size, read } = fileOf(bridge, order, "picture");
      // Replaced only once the whole picture has arrived, so a failed read leaves the earlier pair
      // of address and picture intact.
      kept = { uri: order.pictureUri, picture: new Blob([await read(0, size)]) };
    }
    return kept.picture;
  }

  for (;;) {
    const order = await bridge.nextOrder();
    try {
      // An error in fetching the picture, in the task or in finishing ends up in the same catch.
      await bridge.finish(order.id, await carryOut(bridge, order, await pictureOf(order)));
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error);
      // The app rejects this if it no longer waits for the order. The next order must run all the same.
      await bridge.fail(order.id, message).catch(() => undefined);
    }
  }
}

async function carryOut(bridge: PageBridge, order: PageOrder, picture: Blob): Promise<unknown> {
  const { id, task } = order;
  switch (task.kind) {
    case "probe":
      return probePicture(picture);
    case "style": {
      const { background, words } = await drawStyle(picture, task.look, task.sampleText);
      await writeWhole(bridge, id, "background", background);
      await writeWhole(bridge, id, "words", words);
      // The result is in the files, so there is nothing else to return.
      return null;
    }
    case "video": {
      const { look, words } = task;
      let lastPercent = 0;
      await makeVideo(
        { picture, sound: fileOf(bridge, order, "song"), look, words },
        {
          // The app cancels a video by closing the page.
          signal: new AbortController().signal,
          onProgress(fraction) {
            const percent = Math.floor(fraction * 100);
            // Sends at most one message per whole percent: after 0.5, a fraction of 0.504 is still
            // 50 and is skipped. Encoding doesn't wait for the message.
            if (percent > lastPercent) void bridge.reportProgress(id, fraction);
            lastPercent = Math.max(lastPercent, percent);
          },
          output: {
            // Each piece goes out as one message, and the renderer can wait for the returned
            // promise.
            write: (piece, position) => bridge.write(id, "video", bytesToBase64(piece), position),
          },
        },
      );
      return null;
    }
  }
}

const fileOf = (bridge: PageBridge, { id, sizes }: PageOrder, file: PageFile) => ({
  size: sizes[file] ?? 0,
  async read(start: number, end: number): Promise<Uint8Array<ArrayBuffer>> {
    const bytes = new Uint8Array(Math.max(0, Math.min(end, sizes[file] ?? 0) - start));
    for (let at = 0; at < bytes.length; at += PIECE_BYTES) {
      // Positions in the file are offset by `start`. Reading 100 to 700,100 asks for 100 to
      // 600,100, then 600,100 to 700,100.
      const pieceEnd = start + Math.min(at + PIECE_BYTES, bytes.length);
      bytes.set(base64ToBytes(await bridge.read(id, file, start + at, pieceEnd)), at);
    }
    return bytes;
  },
});

async function writeWhole(bridge: PageBridge, id: number, file: PageFile, content: Blob): Promise<void> {
  // Each write is awaited, so the pieces arrive in order and each one starts where the file ends.
  for (let start = 0; start < content.size; start += PIECE_BYTES) {
    const piece = new Uint8Array(await content.slice(start, start + PIECE_BYTES).arrayBuffer());
    await bridge.write(id, file, bytesToBase64(piece), start);
  }
}
