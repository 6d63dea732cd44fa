/*
 * Lets the user describe a song, see a price and confirm it, all through the one `controller`.
 * While an order is pending, the form gives way to a progress view that can check the order or
 * stop waiting for it. Otherwise the main button works in two steps: without a quote it asks for
 * the price, and with one it confirms the order at that price. The parent holds the description,
 * so it outlives the switch between the two views.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVIcon, SVText, SVTextField, useSVTheme } from "../../../../ui";
import { MusicQualityChoice } from "../../../ai/shared/controls/MusicQualityChoice";
import { OrderedWork } from "../../../ai/shared/controls/OrderedWork";
import { SVAiGenerationStatus } from "../../../ai/shared/controls/SVAiGenerationStatus";
import { quotePriceText } from "../service/understandingReplies";
import type { CompositionController } from "../service/useMusicComposition";
import { ActionMessage } from "./ActionMessage";

interface MusicCompositionUnderstandingProps {
  direction: string;
  onDirection: (direction: string) => void;
  /** `pending`: an order waits for its outcome. */
  controller: CompositionController & { pending: boolean };
  /** The studio or this panel is busy. */
  disabled: boolean;
  onFieldFocus: () => void;
}

/**
 * The longest description that the field accepts, in characters.
 */
const DIRECTION_LIMIT = 1600;

/** The user describes a song, and the server makes a style of it. */
export function MusicCompositionUnderstanding({
  direction,
  onDirection,
  controller,
  disabled,
  onFieldFocus,
}: MusicCompositionUnderstandingProps) {
  const { colors } = useSVTheme();
  const { busy, quote, pending, qualityTier } = controller;
  // Returning here keeps the form, and with it the order button, off the screen until the order
  // has an outcome or the user stops waiting.
  if (pending) {
    return (
      <View style={styles.view}>
        <SVAiGenerationStatus
          // An order without a reply can be checked at once.
          startedAt={controller.error ? 1 : undefined}
          checking={busy}
          onCheck={() => void controller.check()}
        />
        <ActionMessage controller={controller} />
        <SVButton
          title="طلب جديد"
          mustHaveSeen
          variant="ghost"
          compact
          disabled={busy}
          onPress={controller.stopWaiting}
        />
      </View>
    );
  }
  // Any tier other than "professional" gets the economy label.
  const tier = qualityTier === "professional" ? "الموجّه المحترف" : "الموجّه الاقتصادي";
  // Stays null without a quote, so that `??` gives the button its title for asking the price. With
  // a quote, the title names the tier and the price that the next press accepts.
  const confirmation = quote && `تأكيد ${tier} · ${quotePriceText(quote)}`;
  // During an action the button counts as loading rather than disabled, even though `disabled` may
  // be true at the same time. A description of only spaces disables it in either case.
  return (
    <View style={styles.view}>
      {/* Stands where the progress was, as the finished style is below the edge of a small screen. */}
      {controller.error ? null : <ActionMessage controller={controller} />}
      <View style={styles.head}>
        <SVIcon name="sparkles-outline" size={24} color={colors.primary} />
        <View style={styles.titles}>
          <SVText type="section" role="heading">
            الموجّه الموسيقي
          </SVText>
          <SVText type="label" color="textSecondary">
            حوّل فكرتك إلى نمط موسيقي
          </SVText>
        </View>
      </View>
      <MusicQualityChoice
        value={qualityTier}
        onChange={controller.setQualityTier}
        capabilities={controller.qualityCapabilities}
        disabled={disabled}
      />
      <SVTextField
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
      {controller.error ? <ActionMessage controller={controller} /> : null}
      {/* The description itself is shown just above. */}
      {quote ? <OrderedWork texts={[quote.description.choices.join(" · ")]} /> : null}
      <SVButton
        title={confirmation ?? "عرض سعر التوجيه"}
        disabled={(disabled && !busy) || !direction.trim()}
        loading={busy}
        mustHaveSeen={[quote?.quoteId, controller.notice]}
        onPress={() => void (quote ? controller.confirmUnderstanding() : controller.quoteUnderstanding())}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  view: { gap: SV_SPACE[3] },
  head: { ...row, gap: SV_SPACE[3] },
  titles: { flex: 1 },
  words: { minHeight: 132, lineHeight: 24 },
});
