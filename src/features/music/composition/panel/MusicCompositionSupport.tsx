import { SVCopyValue } from "../../../../ui";
import { musicCompositionSupportText, type CompositionDiagnostic } from "../service/understandingReplies";

interface MusicCompositionSupportProps {
  diagnostic: CompositionDiagnostic | null;
}

/** The reference with which support finds an order that has no result yet. */
export function MusicCompositionSupport({ diagnostic }: MusicCompositionSupportProps) {
  const reference = musicCompositionSupportText(diagnostic);
  return <SVCopyValue label="رقم العملية" value={reference} compact />;
}
