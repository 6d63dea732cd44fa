import { showInAlert } from "../../frame/askInAlert";
import { replyText, type ReplyEnvelope } from "../../services/replies";

/** For an accepted order that the reply doesn't contain: only the list shows it. */
export function showListedOrder(reply: ReplyEnvelope, listName: string): Promise<true> {
  const message = [replyText(reply, ""), `تجده في قائمة «${listName}»، فلا تطلبه مرة أخرى.`];
  return showInAlert("تم استلام الطلب", message.filter(Boolean).join("\n"));
}
