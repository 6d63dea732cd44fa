import { SVCopyValue } from "../../../../ui";
import { musicCompositionSupportText, type CompositionDiagnostic } from "../service/understandingReplies";

/** The reference with which support finds an order that has no result yet. */
export function MusicCompositionSupport({ diagnostic }: { diagnostic: CompositionDiagnostic | null }) {
  const reference = musicCompositionSupportText(diagnostic);
  return <SVCopyValue label="رقم العملية" value={reference} compact />;
}
