import { getSVTheme, SVSpinner, SVText } from "../../../../ui";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";

interface CopyProgressProps {
  isDarkMode: boolean;
  /** 0 to 1; missing as long as it is not known. */
  share?: number | null;
}

/** How much of a file has come to the phone. */
export function CopyProgress({ isDarkMode, share }: CopyProgressProps) {
  return share ? (
    <SVText isDarkMode={isDarkMode} type="label" role="progressbar">
      {formatMediaTransferProgress({ progress: share })}
    </SVText>
  ) : (
    <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
  );
}
