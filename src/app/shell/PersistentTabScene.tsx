import { memo, use, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import type { AppNavigation, ScreenProps } from "../../frame/navigation";
import { ScreenShownContext } from "../../frame/screenInFront";
import { layerProps } from "./layerProps";

interface PersistentTabSceneProps {
  active: boolean;
  screen: ComponentType<ScreenProps>;
  navigation: AppNavigation;
}

/** Keeps a visited tab mounted. While it is hidden, it takes no space and no touches, and screen readers skip it. */
export const PersistentTabScene = memo(function PersistentTabScene(props: PersistentTabSceneProps) {
  const { active, screen: Screen, navigation } = props;
  const isShellShown = use(ScreenShownContext);
  return (
    <View {...layerProps(active)} style={active ? styles.shown : styles.hidden}>
      <ScreenShownContext value={active && isShellShown}>
        <Screen navigation={navigation} />
      </ScreenShownContext>
    </View>
  );
});

const styles = StyleSheet.create({ shown: { flex: 1 }, hidden: { display: "none" } });
