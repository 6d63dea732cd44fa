import { SVCopyValue } from "../../../../ui";
import { musicCompositionSupportText, type CompositionDiagnostic } from "../service/understandingReplies";

interface MusicCompositionSupportProps {
  isDarkMode: boolean;
  diagnostic: CompositionDiagnostic | null;
}

/** The reference with which support finds an order that has no result yet. */
export function MusicCompositionSupport({ isDarkMode, diagnostic }: MusicCompositionSupportProps) {
  const reference = musicCompositionSupportText(diagnostic);
  return <SVCopyValue isDarkMode={isDarkMode} label="رقم العملية" value={reference} compact />;
}
