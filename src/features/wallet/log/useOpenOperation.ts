import { useState } from "react";
import { errorText } from "../../../lib/errors";
import { showAlert } from "../../../platform/alert";
import type { OperationRecord } from "../../../services/operations/ledger";
import { isPending, operationKey } from "./operationDisplay";
import type { OperationsFeed } from "./useOperationsFeed";

/** The operation in the receipt sheet, and asking how a pending operation stands: one at a time, when told to. */
export function useOpenOperation(refreshItem: OperationsFeed["refreshItem"]) {
  const [openOperation, setOpenOperation] = useState<OperationRecord | null>(null);
  const [rereadKey, setRereadKey] = useState("");

  const reread = (operation: OperationRecord) => {
    const key = operationKey(operation);
    if (!isPending(operation) || !key || rereadKey) return;
    setRereadKey(key);
    refreshItem(operation)
      .then(
        (latest) => setOpenOperation((open) => (open && operationKey(open) === key ? latest : open)),
        (error: unknown) => showAlert("تعذر تحديث الحالة", errorText(error, "تعذر تحديث هذه العملية الآن.")),
      )
      .finally(() => setRereadKey(""));
  };
  return { openOperation, setOpenOperation, rereadKey, reread };
}
