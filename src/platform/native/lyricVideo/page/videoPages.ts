import { createStore } from "../../../../lib/store";
import { deleteFile, fileInfo } from "../../../files";
import { readFilePiece, writeFilePiece } from "./filePieces";
import { NO_SPACE } from "../lyricVideoModule";
import type { PageBridge, PageFile, PageOrder, PageTask } from "./pageBridge";
import type { Attempt } from "../runWithRetries";

const PAGE_ENDED = "The page has ended";
/** The page stays open for a while after a preview, as another one often follows. */
const PAUSE_BEFORE_CLOSING_MS = 20_000;

interface OrderRun extends Attempt {
  onProgress?: (fraction: number) => void;
}

interface OpenOrder {
  order: PageOrder;
  files: Partial<Record<PageFile, string>>;
  run: OrderRun;
  resolve: (result: unknown) => void;
  reject: (reason: Error) => void;
  isTaken: boolean;
}

/**
 * Runs orders in a hidden web page, which is open only while there are some. `page` is its number: another number means
 * a new page, and 0 means no page. An order is cancelled by closing the page, which also frees the memory.
 */
function createVideoPages() {
  const store = createStore({ page: 0 });
  const orders = new Map<number, OpenOrder>();
  let lastOrder = 0;
  let lastPage = 0;
  let closing: ReturnType<typeof setTimeout> | undefined;
  /** Gives the page its next order. Null while the page is busy or closed. */
  let take: ((order: PageOrder) => void) | null = null;

  function openPage(): void {
    clearTimeout(closing);
    if (store.snapshot().page) return;
    lastPage += 1;
    store.update({ page: lastPage });
  }

  /** Rejects all open orders. Their callers may try again. */
  function closePage(): void {
    clearTimeout(closing);
    take = null;
    const left = [...orders.values()];
    orders.clear();
    store.update({ page: 0 });
    left.forEach(({ reject }) => reject(new Error(PAGE_ENDED)));
  }

  function sendNextOrder(): void {
    const next = [...orders.values()].find(({ isTaken }) => !isTaken);
    if (!take || !next) return;
    next.isTaken = true;
    take(next.order);
    take = null;
  }

  async function ask(
    task: PageTask,
    files: Partial<Record<PageFile, string>> & { picture: string },
    run: OrderRun,
  ): Promise<unknown> {
    const sizes: PageOrder["sizes"] = {};
    for (const file of ["picture", "song"] as const) {
      if (files[file]) sizes[file] = (await fileInfo(files[file])).size;
    }
    for (const file of ["background", "words", "video"] as const) {
      // An earlier attempt may have left the file.
      if (files[file]) await deleteFile(files[file]);
    }
    if (run.signal.aborted) throw new Error("Nobody waits for it");

    lastOrder += 1;
    const id = lastOrder;
    const result = new Promise((resolve, reject) => {
      const order = { id, task, pictureUri: files.picture, sizes };
      orders.set(id, { order, files, run, resolve, reject, isTaken: false });
    });
    run.signal.addEventListener("abort", () => {
      if (orders.has(id)) closePage();
    });
    openPage();
    sendNextOrder();
    try {
      return await result;
    } finally {
      orders.delete(id);
      if (!orders.size && store.snapshot().page) {
        closing = setTimeout(closePage, task.kind === "video" ? 0 : PAUSE_BEFORE_CLOSING_MS);
      }
    }
  }

  /** The functions that the page can call in the app. They refuse calls from a page that was closed meanwhile. */
  function bridgeOf(page: number): PageBridge {
    function orderOf(id: number): OpenOrder {
      const order = orders.get(id);
      if (!order || page !== store.snapshot().page) throw new Error("Nobody waits for it");
      // The page runs one order after the other, so a sign of life from one counts for all that wait.
      orders.forEach(({ run }) => run.onSignOfLife());
      return order;
    }
    const fileOf = ({ files }: OpenOrder, file: PageFile) => files[file] ?? "";

    return {
      nextOrder: () =>
        new Promise((resolve) => {
          if (page !== store.snapshot().page) return;
          // A page that asks for an order has none. An order that it had taken was lost when the page was reloaded.
          orders.forEach(({ isTaken, reject }) => isTaken && reject(new Error(PAGE_ENDED)));
          take = resolve;
          sendNextOrder();
        }),
      read: async (id, file, start, end) => readFilePiece(fileOf(orderOf(id), file), start, end),
      async write(id, file, base64, position) {
        const order = orderOf(id);
        await writeFilePiece(fileOf(order, file), base64, position).catch((error) => {
          order.reject(new Error(NO_SPACE));
          throw error;
        });
      },
      async reportProgress(id, fraction) {
        orderOf(id).run.onProgress?.(fraction);
      },
      async finish(id, result) {
        orderOf(id).resolve(result);
      },
      async fail(id, message) {
        orderOf(id).reject(new Error(message));
      },
    };
  }

  return { snapshot: store.snapshot, subscribe: store.subscribe, ask, bridgeOf, closePage };
}

export const videoPages = createVideoPages();
