import { memo, use, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import type { AppNavigation, TabScreenProps } from "../../frame/navigation";
import { ScreenShownContext } from "../../frame/screenInFront";

interface PersistentTabSceneProps {
  active: boolean;
  screen: ComponentType<TabScreenProps>;
  navigation: AppNavigation;
}

/** Keeps a visited tab alive: hidden it takes no space, no touches and is silent to screen readers. */
export const PersistentTabScene = memo(function PersistentTabScene(props: PersistentTabSceneProps) {
  const { active, screen: Screen, navigation } = props;
  const isShellShown = use(ScreenShownContext);
  return (
    <View
      style={active ? styles.shown : styles.hidden}
      pointerEvents={active ? "auto" : "none"}
      aria-hidden={!active}
      importantForAccessibility={active ? "auto" : "no-hide-descendants"}
    >
      <ScreenShownContext value={active && isShellShown}>
        <Screen navigation={navigation} />
      </ScreenShownContext>
    </View>
  );
});

const styles = StyleSheet.create({ shown: { flex: 1 }, hidden: { display: "none" } });
