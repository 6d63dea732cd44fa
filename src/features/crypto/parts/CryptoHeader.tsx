import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useApp } from "../../../frame/AppContext";
import { SVTopBar } from "../../../ui";

interface CryptoHeaderProps {
  title: string;
  subtitle?: string;
  onBack?: () => void;
  right?: ReactNode;
}

/** Keeps clear of the status bar by itself: the pages under it must not. */
export function CryptoHeader({ title, subtitle = "", onBack, right }: CryptoHeaderProps) {
  const { isDarkMode } = useApp();
  const { top } = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: top }}>
      <SVTopBar isDarkMode={isDarkMode} title={title} subtitle={subtitle} onBack={onBack} right={right} />
    </View>
  );
}
