import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVNotice, type SVNoticeProps } from "../../../../ui";

/** A studio's notice. It is below the scrolling content, so that it is always visible. */
export function StudioNotice(props: Pick<SVNoticeProps, "text" | "tone" | "onRetry">) {
  return props.text ? (
    <View style={styles.notice}>
      <SVNotice {...props} />
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  notice: { paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[2] },
});
