import { text } from "../../../../lib/text";
import type { AiResultRecord } from "../../../ai/shared/library/aiResultRepository";
import type { AiResultLibrary } from "../../../ai/shared/library/useAiResultLibrary";
import { type AssistantOrder, hasAssistantEnded } from "../../engine";

/** An order with the id that the server knows it by. */
export type SentOrder = AssistantOrder & {
  readonly orderId: string;
  /** Epoch ms by the phone's clock; only of what this phone has sent. */
  readonly sentAt?: number;
  /** Its reply was lost, so that there may be no such order. */
  readonly isUnconfirmed?: boolean;
};

/** What the phone keeps of an order until its outcome is known. */
export interface AssistantOrderReference extends AiResultRecord {
  orderId: string;
  status: string;
  /** ISO time: until then the server may still make the order. */
  authorizationExpiresAt?: string;
  /** Used to recognise the next order for the same lyrics. */
  originalLyrics?: string;
}

export type ReferenceLibrary = Pick<
  AiResultLibrary,
  "scope" | "snapshot" | "remember" | "remove" | "isCurrent"
>;

const isReference = (item: AiResultRecord): item is AssistantOrderReference =>
  typeof item.orderId === "string" && typeof item.status === "string";

export const referencesIn = (items: readonly AiResultRecord[]): AssistantOrderReference[] =>
  items.filter(isReference);

/** An order that has ended needs no reference any more. */
export async function storeReference(library: ReferenceLibrary, order: SentOrder): Promise<void> {
  const { orderId, status, createdAt, authorizationExpiresAt, originalLyrics } = order;
  if (!hasAssistantEnded(order)) {
    await library.remember<AssistantOrderReference>({
      id: orderId,
      orderId,
      status: text(status),
      createdAt: text(createdAt) || undefined,
      authorizationExpiresAt: text(authorizationExpiresAt) || undefined,
      originalLyrics: typeof originalLyrics === "string" ? originalLyrics : undefined,
    });
    return;
  }
  await library.remove(orderId);
}
