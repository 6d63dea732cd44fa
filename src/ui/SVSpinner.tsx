import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";

export interface SVSpinnerProps extends ActivityIndicatorProps {
  /** What is awaited, where no text beside it says so. */
  label?: string;
}

/** Turns while something is awaited. Without a label it is silent to screen readers. */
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
