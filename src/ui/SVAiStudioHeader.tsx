import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { SVTopBar, type SVTopBarProps } from "./SVTopBar";

export type SVAiStudioHeaderProps = Omit<SVTopBarProps, "onMenu" | "compact">;

/** The top bar of the AI studio screens. It adds the top inset, so their pages must leave it out. */
export function SVAiStudioHeader({ isDarkMode, title, subtitle, onBack, right }: SVAiStudioHeaderProps) {
  const insets = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: insets.top }}>
      <SVTopBar isDarkMode={isDarkMode} title={title} subtitle={subtitle} onBack={onBack} right={right} />
    </View>
  );
}
