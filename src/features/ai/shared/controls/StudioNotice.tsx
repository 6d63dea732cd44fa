import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVButton, SVNotice, type SVNoticeTone } from "../../../../ui";

interface StudioNoticeProps {
  isDarkMode: boolean;
  text: string;
  tone?: SVNoticeTone;
  /** For what can be tried again. */
  onRetry?: () => void;
}

/** What a studio has to say. It stands below the scrolling content, so that it is seen wherever the person is. */
export function StudioNotice({ isDarkMode, text, tone, onRetry }: StudioNoticeProps) {
  return text ? (
    <View style={styles.notice}>
      <SVNotice isDarkMode={isDarkMode} text={text} tone={tone}>
        {onRetry ? (
          <SVButton isDarkMode={isDarkMode} title="إعادة المحاولة" tone={tone} compact onPress={onRetry} />
        ) : null}
      </SVNotice>
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  notice: { paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[2] },
});
