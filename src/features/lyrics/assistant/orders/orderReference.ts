import { text } from "../../../../lib/text";
import type { AiResultRecord } from "../../../ai/shared/library/aiResultRepository";
import type { AiResultLibrary } from "../../../ai/shared/library/useAiResultLibrary";
import { type AssistantOrder, hasAssistantEnded } from "../../engine";

/** An order that was sent. `orderId` is the server's id. */
export type SentOrder = AssistantOrder & {
  readonly orderId: string;
  /** Epoch ms. Missing if another phone has sent the order. */
  readonly sentAt?: number;
  /** The reply was lost, so the server may not have the order. */
  readonly isUnconfirmed?: boolean;
};

/** What the phone keeps of an order until its outcome is known. */
export interface AssistantOrderReference extends AiResultRecord {
  orderId: string;
  status: string;
  /** ISO time. Until then the server may still create the order. */
  authorizationExpiresAt?: string;
  /** Used to recognise the next order for the same lyrics. */
  originalLyrics?: string;
}

export type ReferenceLibrary = Pick<
  AiResultLibrary,
  "scope" | "snapshot" | "rememberOrder" | "remove" | "isCurrent"
>;

const isReference = (item: AiResultRecord): item is AssistantOrderReference =>
  typeof item.orderId === "string" && typeof item.status === "string";

export const referencesIn = (items: readonly AiResultRecord[]): AssistantOrderReference[] =>
  items.filter(isReference);

/** An order that has ended needs no reference any more. */
export async function storeReference(library: ReferenceLibrary, order: SentOrder): Promise<void> {
  const { orderId, status, createdAt, authorizationExpiresAt, originalLyrics } = order;
  if (!hasAssistantEnded(order)) {
    const reference: AssistantOrderReference = {
      id: orderId,
      orderId,
      status: text(status),
      createdAt: text(createdAt) || undefined,
      authorizationExpiresAt: text(authorizationExpiresAt) || undefined,
      originalLyrics: typeof originalLyrics === "string" ? originalLyrics : undefined,
    };
    await library.rememberOrder(reference);
    return;
  }
  await library.remove(orderId);
}
