import { getSVTheme, SVSpinner, SVText } from "../../../../ui";
import { useResultCopy } from "../library/resultCopies";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";

interface CopyProgressProps {
  isDarkMode: boolean;
  url: string;
}

/** How much of a result has come to the phone. */
export function CopyProgress({ isDarkMode, url }: CopyProgressProps) {
  const share = useResultCopy(url)?.share;
  return share ? (
    <SVText isDarkMode={isDarkMode} type="label" role="progressbar">
      {formatMediaTransferProgress({ progress: share })}
    </SVText>
  ) : (
    <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
  );
}
