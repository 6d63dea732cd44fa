/*
 * Turns an operation record into what the log shows: key, icon, colour, label, amount and target.
 * The row and the details sheet share these functions, so both describe an operation alike.
 */
import type { OperationRecord } from "../../../services/operations/ledger";
import { statusLabelFromKey } from "../../../services/operations/statusLabels";
import type { SVColorRole, SVIconName } from "../../../ui";
import { normalizeReportCategory } from "../filters";
import { amountSign, movedMoney } from "../formats";

/** Identifies an operation on the screen. */
export function operationKey({ uid, ref, id }: OperationRecord): string {
  // Empty strings fall through too: uid "" with ref "R1" gives "R1".
  return uid || ref || id;
}

export function isPending(operation: OperationRecord): boolean {
  return operation.status === "pending";
}

/**
 * The Record type makes a new status fail to compile until it has a colour.
 */
const STATUS_COLORS: Record<OperationRecord["status"], SVColorRole> = {
  success: "success",
  failed: "danger",
  refunded: "accent",
  cancelled: "textMuted",
  review: "warning",
  pending: "warning",
};

export function statusDisplay({ status }: OperationRecord) {
  return { label: statusLabelFromKey(status), color: STATUS_COLORS[status] };
}

const CATEGORY_ICONS = new Map<string, SVIconName>([
  ["telecom", "phone-portrait-outline"],
  ["digital", "game-controller-outline"],
  ["smm", "share-social-outline"],
  ["virtual_numbers", "chatbubbles-outline"],
  ["wallet", "wallet-outline"],
]);

export function categoryIcon(operation: OperationRecord): SVIconName {
  // Normalised first, because the map holds only normalised names. Unlisted names that start with
  // "ai_" share one icon, and the rest get the receipt.
  const category = normalizeReportCategory(operation.category);
  return (
    CATEGORY_ICONS.get(category) ?? (category.startsWith("ai_") ? "sparkles-outline" : "receipt-outline")
  );
}

/** The signed amount with its unit. */
export function signedMoney(operation: OperationRecord): string {
  return movedMoney(operation, amountSign(operation.kind));
}

export function targetText({ target, phone }: OperationRecord): string {
  // The dash keeps the line from being blank if both are missing or empty.
  return target || phone || "—";
}
