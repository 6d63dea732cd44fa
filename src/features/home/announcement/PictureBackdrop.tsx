import { View } from "react-native";
import { SVIcon, type SVIconName } from "../../../ui";
import type { BannerStyles } from "./bannerStyles";

/** What is seen while a picture is on its way, and where none can be had. */
export function PictureBackdrop({ styles, icon }: { styles: BannerStyles; icon?: SVIconName }) {
  return (
    <View style={styles.backdrop}>
      <View style={[styles.circle, styles.largeCircle]} />
      <View style={[styles.circle, styles.smallCircle]} />
      {icon ? <SVIcon name={icon} size={34} color={styles.backdropIcon.color} /> : null}
    </View>
  );
}
