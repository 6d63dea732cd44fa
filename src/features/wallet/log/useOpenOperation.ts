import { useState } from "react";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { errorText } from "../../../lib/errors";
import { showAlert } from "../../../platform/alert";
import type { OperationRecord } from "../../../services/operations/ledger";
import { isPending, operationKey } from "./operationDisplay";
import type { OperationsFeed } from "./useOperationsFeed";

/** The operation in the receipt sheet, and `reread`, which checks the status of a pending operation, one at a time. */
export function useOpenOperation({ items, refreshItem }: Pick<OperationsFeed, "items" | "refreshItem">) {
  const [opened, setOpenOperation] = useState<OperationRecord | null>(null);
  const [rereadKey, setRereadKey] = useState("");
  const captureCurrent = useOwnerCapture();
  // The operation's status may change while its receipt is open.
  const openOperation =
    opened && (items.find((item) => operationKey(item) === operationKey(opened)) ?? opened);

  const reread = (operation: OperationRecord) => {
    const key = operationKey(operation);
    if (!isPending(operation) || !key || rereadKey) return;
    const isCurrent = captureCurrent();
    setRereadKey(key);
    refreshItem(operation)
      .then(
        (latest) => setOpenOperation((open) => (open && operationKey(open) === key ? latest : open)),
        (error: unknown) => {
          if (isCurrent()) showAlert("تعذر تحديث الحالة", errorText(error, "تعذر تحديث هذه العملية الآن."));
        },
      )
      .finally(() => setRereadKey(""));
  };
  return { openOperation, setOpenOperation, rereadKey, reread };
}
