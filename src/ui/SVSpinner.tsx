import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";

export interface SVSpinnerProps extends ActivityIndicatorProps {
  /** Says what is loading, if no text beside the spinner does. */
  label?: string;
}

/** Screen readers skip it unless it has a label. */
export function SVSpinner({ label, ...props }: SVSpinnerProps) {
  return (
    <ActivityIndicator
      aria-label={label}
      aria-hidden={!label}
      importantForAccessibility={label ? "yes" : "no-hide-descendants"}
      {...props}
    />
  );
}
