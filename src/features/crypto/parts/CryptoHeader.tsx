import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { SVTopBar } from "../../../ui";

interface CryptoHeaderProps {
  title: string;
  subtitle?: string;
  onBack?: () => void;
  right?: ReactNode;
}

/** Adds the space for the status bar, so the pages below it must not add it again. */
export function CryptoHeader({ title, subtitle = "", onBack, right }: CryptoHeaderProps) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: top }}>
      <SVTopBar title={title} subtitle={subtitle} onBack={onBack} right={right} />
    </View>
  );
}
