import { memo, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import type { AppNavigation, TabScreenProps } from "../../frame/navigation";

interface PersistentTabSceneProps {
  active: boolean;
  screen: ComponentType<TabScreenProps>;
  navigation: AppNavigation;
}

/** Keeps a visited tab alive: hidden it takes no space, no touches and is silent to screen readers. */
export const PersistentTabScene = memo(function PersistentTabScene(props: PersistentTabSceneProps) {
  const { active, screen: Screen, navigation } = props;
  return (
    <View
      style={active ? styles.shown : styles.hidden}
      pointerEvents={active ? "auto" : "none"}
      aria-hidden={!active}
      importantForAccessibility={active ? "auto" : "no-hide-descendants"}
    >
      <Screen navigation={navigation} />
    </View>
  );
});

const styles = StyleSheet.create({ shown: { flex: 1 }, hidden: { display: "none" } });
