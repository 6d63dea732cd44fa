import { useRef, type ReactNode } from "react";
import { StyleSheet, type ScrollView } from "react-native";
import {
  SV_SPACE,
  SVIconButton,
  SVKeyboardForm,
  SVPage,
  SVRefreshControl,
  SVSpinner,
  useScrollToEnd,
  useSVTheme,
} from "../../../ui";
import { useCryptoBottomPadding } from "./bottomPadding";
import { CryptoHeader } from "./CryptoHeader";

interface CryptoPageProps {
  title: string;
  subtitle?: string;
  onBack: () => void;
  isRefreshing: boolean;
  onRefresh: () => void;
  /** The message about a press at the end of the page. The page scrolls to it. */
  news?: string;
  /** Stays in its place while the page scrolls. */
  fixed?: ReactNode;
  /** Every text field takes the given function as its `onFocus`. */
  children: (onFieldFocus: () => void) => ReactNode;
}

/** The frame of the wallet's screens: what they load is loaded again by pulling them down or from the header. */
export function CryptoPage({
  title,
  subtitle,
  onBack,
  isRefreshing,
  onRefresh,
  news,
  fixed,
  children,
}: CryptoPageProps) {
  const { colors } = useSVTheme();
  const paddingBottom = useCryptoBottomPadding();
  const form = useRef<ScrollView>(null);
  useScrollToEnd(form, news);
  return (
    <SVPage safeTop={false}>
      <CryptoHeader
        title={title}
        subtitle={subtitle}
        onBack={onBack}
        right={
          isRefreshing ? (
            <SVSpinner label="جاري التحديث" color={colors.primary} />
          ) : (
            <SVIconButton icon="refresh-outline" label="تحديث" onPress={onRefresh} />
          )
        }
      />
      {fixed}
      <SVKeyboardForm
        scrollRef={form}
        contentContainerStyle={[styles.content, { paddingBottom }]}
        refreshControl={<SVRefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
      >
        {children}
      </SVKeyboardForm>
    </SVPage>
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingTop: SV_SPACE[3] },
});
