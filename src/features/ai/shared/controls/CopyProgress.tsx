import { SVSpinner, SVText, useSVTheme } from "../../../../ui";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";

interface CopyProgressProps {
  /** 0 to 1; missing while it is unknown. */
  share?: number | null;
}

/** The progress of a file's download. */
export function CopyProgress({ share }: CopyProgressProps) {
  const { colors } = useSVTheme();
  return share ? (
    <SVText type="label" role="progressbar">
      {formatMediaTransferProgress({ progress: share })}
    </SVText>
  ) : (
    <SVSpinner size="small" color={colors.primary} />
  );
}
