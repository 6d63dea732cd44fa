import { View } from "react-native";
import { SVIcon, type SVIconName } from "../../../ui";
import type { BannerStyles } from "./bannerStyles";

/** Shown while a picture is loading, and if there is none. */
export function PictureBackdrop({ styles, icon }: { styles: BannerStyles; icon?: SVIconName }) {
  return (
    <View style={styles.backdrop}>
      <View style={[styles.circle, styles.largeCircle]} />
      <View style={[styles.circle, styles.smallCircle]} />
      {icon ? <SVIcon name={icon} size={34} color={styles.backdropIcon.color} /> : null}
    </View>
  );
}
