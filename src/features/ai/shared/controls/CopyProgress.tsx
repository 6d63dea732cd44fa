import { getSVTheme, SVSpinner, SVText } from "../../../../ui";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";

interface CopyProgressProps {
  isDarkMode: boolean;
  /** 0 to 1; missing while it is unknown. */
  share?: number | null;
}

/** The progress of a file's download. */
export function CopyProgress({ isDarkMode, share }: CopyProgressProps) {
  return share ? (
    <SVText isDarkMode={isDarkMode} type="label" role="progressbar">
      {formatMediaTransferProgress({ progress: share })}
    </SVText>
  ) : (
    <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
  );
}
