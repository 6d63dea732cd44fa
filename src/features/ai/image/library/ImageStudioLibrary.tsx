/*
 * Lists the account's image orders as cards, of which at most one is open. Orders, pictures and
 * the ids being sent are merged into rows on each render, and `useFirstRows` limits how many are
 * shown until the agent asks for more. Opening a row also asks the library to pin its pictures.
 * The empty state doubles as the error display, so after an error it can stand above rows that are
 * still listed.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { SVButton, SVLoadMoreFooter } from "../../../../ui";
import { EmptyLibrary } from "../../shared/library/EmptyLibrary";
import type { libraryStatus } from "../../shared/library/serverLists";
import type { AiResultLibrary } from "../../shared/library/useAiResultLibrary";
import { useFirstRows } from "../../shared/useFirstRows";
import type { AiImageOrderRecord, AiImageResultRecord } from "../orders/imageRecords";
import { LibraryCard, type LibraryActions } from "./LibraryCard";
import { libraryRows, type LibraryRow } from "./libraryRows";

interface ImageStudioLibraryProps extends LibraryActions {
  library: Pick<AiResultLibrary, "pin">;
  status: ReturnType<typeof libraryStatus>;
  orders: readonly AiImageOrderRecord[];
  images: readonly AiImageResultRecord[];
  /** The ids of orders that are being sent. */
  sentIds: readonly string[];
  /** The result in the first row has just arrived and opened the library. */
  hasNewResult: boolean;
  /**
   * Disables restoring here and is passed on to each card for its own actions.
   */
  busy: boolean;
  onRestore: () => void;
}

/** The account's orders and their results. One of them is open at a time. */
export function ImageStudioLibrary({
  library,
  status,
  orders,
  images,
  sentIds,
  hasNewResult,
  busy,
  onRestore,
  ...actions
}: ImageStudioLibraryProps) {
  // Holds the `orderId` of the open row; an empty string means that all are closed. Keeping the id
  // rather than an index leaves the same order open when new rows arrive above it.
  const [openId, setOpenId] = useState("");
  const { shownRows, hasMore, showMore } = useFirstRows(libraryRows(orders, images, sentIds));

  // A second tap closes the open row and pins nothing. Opening another row replaces the id, which
  // closes the former one. Failed pins are ignored here, so they don't keep the row from opening.
  function toggle(row: LibraryRow): void {
    if (row.orderId === openId) {
      setOpenId("");
      return;
    }
    setOpenId(row.orderId);
    // The opened pictures don't wait for the other downloads.
    for (const image of row.images) library.pin(image).catch(() => undefined);
  }

  return (
    <>
      <SVButton
        title="استعادة السجل"
        icon="sync"
        variant="ghost"
        compact
        disabled={busy}
        onPress={onRestore}
        style={styles.restore}
      />
      {status.error || !shownRows.length ? (
        <EmptyLibrary library={status} icon="images-outline" title="صورك وطلباتك ستظهر هنا" />
      ) : null}
      {shownRows.map((row, index) => (
        <LibraryCard
          key={row.orderId}
          row={row}
          isNew={hasNewResult && index === 0}
          isOpen={row.orderId === openId}
          onToggle={() => toggle(row)}
          busy={busy}
          {...actions}
        />
      ))}
      <SVLoadMoreFooter hasMore={hasMore} label="صور أقدم" onPress={showMore} />
    </>
  );
}

const styles = StyleSheet.create({ restore: { alignSelf: "flex-end", minHeight: 44 } });
