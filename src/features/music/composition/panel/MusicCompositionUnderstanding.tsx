import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SPACE, SVButton, SVIcon, SVText, SVTextField } from "../../../../ui";
import { MusicQualityChoice } from "../../../ai/shared/controls/MusicQualityChoice";
import { SVAiGenerationStatus } from "../../../ai/shared/controls/SVAiGenerationStatus";
import { quotePriceText } from "../service/understandingReplies";
import type { CompositionController } from "../service/useMusicComposition";
import { ActionMessage } from "./ActionMessage";

interface MusicCompositionUnderstandingProps {
  isDarkMode: boolean;
  direction: string;
  onDirection: (direction: string) => void;
  /** `pending`: an order waits for its outcome. */
  controller: CompositionController & { pending: boolean };
  /** The studio or this panel is busy. */
  disabled: boolean;
  onFieldFocus: () => void;
}

const DIRECTION_LIMIT = 1600;

/** The user describes a song, and the server makes a style of it. */
export function MusicCompositionUnderstanding({
  isDarkMode,
  direction,
  onDirection,
  controller,
  disabled,
  onFieldFocus,
}: MusicCompositionUnderstandingProps) {
  const { busy, quote, pending, qualityTier } = controller;
  if (pending) {
    return (
      <View style={styles.view}>
        <SVAiGenerationStatus
          isDarkMode={isDarkMode}
          // An order without a reply can be checked at once.
          startedAt={controller.error ? 1 : undefined}
          checking={busy}
          onCheck={() => void controller.check()}
        />
        <ActionMessage isDarkMode={isDarkMode} controller={controller} />
        <SVButton
          isDarkMode={isDarkMode}
          title="طلب جديد"
          answers
          variant="ghost"
          compact
          disabled={busy}
          onPress={controller.stopWaiting}
        />
      </View>
    );
  }
  const tier = qualityTier === "professional" ? "الموجّه المحترف" : "الموجّه الاقتصادي";
  const confirmation = quote && `تأكيد ${tier} · ${quotePriceText(quote)}`;
  return (
    <View style={styles.view}>
      <View style={styles.head}>
        <SVIcon name="sparkles-outline" size={24} color={getSVTheme(isDarkMode).colors.primary} />
        <View style={styles.titles}>
          <SVText isDarkMode={isDarkMode} type="section" role="heading">
            الموجّه الموسيقي
          </SVText>
          <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
            حوّل فكرتك إلى نمط موسيقي
          </SVText>
        </View>
      </View>
      <MusicQualityChoice
        isDarkMode={isDarkMode}
        value={qualityTier}
        onChange={controller.setQualityTier}
        capabilities={controller.qualityCapabilities}
        disabled={disabled}
      />
      <SVTextField
        isDarkMode={isDarkMode}
        label="صف فكرتك"
        aria-label="وصف التأليف الموسيقي"
        placeholder="الإيقاع والآلات والصوت والمرددون…"
        value={direction}
        onChangeText={onDirection}
        onFocus={onFieldFocus}
        maxLength={DIRECTION_LIMIT}
        multiline
        editable={!disabled}
        inputStyle={styles.words}
      />
      {controller.error ? <ActionMessage isDarkMode={isDarkMode} controller={controller} /> : null}
      <SVButton
        isDarkMode={isDarkMode}
        title={confirmation ?? "عرض سعر التوجيه"}
        disabled={(disabled && !busy) || !direction.trim()}
        loading={busy}
        answers={[quote?.quoteId, controller.notice]}
        onPress={() => void (quote ? controller.confirmUnderstanding() : controller.quoteUnderstanding())}
      />
      {controller.error ? null : <ActionMessage isDarkMode={isDarkMode} controller={controller} />}
    </View>
  );
}

const styles = StyleSheet.create({
  view: { gap: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[3] },
  titles: { flex: 1 },
  words: { minHeight: 132, lineHeight: 24 },
});
