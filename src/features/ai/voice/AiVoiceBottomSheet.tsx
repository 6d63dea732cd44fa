/*
 * Lays out the advert sheet: the order form with its notices and progress, then the card of the
 * selected advert, then the list of adverts. State and actions come from useAiVoiceStudio, and
 * this component adds just the scrolling. Picking a row or receiving a fresh advert brings the
 * card into view.
 */
import { useEffect, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import {
  SV_SPACE,
  SVAiStudioHero,
  SVButton,
  SVIcon,
  SVLiveRegion,
  SVNotice,
  SVSafeModal,
  SVSheetHead,
  SVText,
  useSVTheme,
} from "../../../ui";
import { formatMediaTransferProgress } from "../shared/controls/formatMediaTransferProgress";
import { SVAiProgress } from "../shared/controls/SVAiProgress";
import { AdvertCard } from "./AdvertCard";
import { AdvertLibrary } from "./AdvertLibrary";
import type { AiVoiceAdRecord } from "./advertOrder";
import { ScriptCard } from "./ScriptCard";
import { useAiVoiceStudio } from "./useAiVoiceStudio";

interface AiVoiceBottomSheetProps {
  visible: boolean;
  onClose: () => void;
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

/** Makes a spoken advert from a script. Closing the sheet keeps the script and a running order. */
export function AiVoiceBottomSheet({ visible, onClose, onGenerated }: AiVoiceBottomSheetProps) {
  const { colors } = useSVTheme();
  // The hook runs while the sheet is hidden too, so the state doesn't depend on the modal's
  // content. It gets the visibility to learn when the sheet opens and closes.
  const studio = useAiVoiceStudio({ visible, onGenerated });
  const { loading, isUnderWay, fetched, results, file } = studio;
  const scrollRef = useRef<ScrollView>(null);
  // Updated at each layout of the order part. That part is the first child and the content has no
  // top padding, so its height is also the scroll offset at which it ends. A ref suffices, because
  // the value is read only when scrolling.
  const orderHeight = useRef(0);

  /** The advert's card is between the order form and the list. */
  const showCard = () => scrollRef.current?.scrollTo({ y: orderHeight.current });

  // The card sits above the list, so without the scroll a choice made far down would change
  // something out of view.
  function openAdvert(id: string): void {
    studio.select(id);
    showCard();
  }

  const freshId = studio.fresh?.id;
  // False while the card shows a different advert. Without the check for undefined, having neither
  // a fresh advert nor a file would count as a match.
  const isFreshShown = freshId !== undefined && file?.id === freshId;
  // The id is a dependency as well, so a second fresh advert scrolls again although the flag stays
  // true. showCard reads only refs and can be left out.
  useEffect(() => {
    if (isFreshShown) showCard();
  }, [isFreshShown, freshId]);
  // Notices come first: the texts "A" and "B" give "A,B". Without notices the join is an empty
  // string, which falls through to the fresh advert's id.
  const outcome = studio.notices.map(({ text }) => text).join() || freshId;

  // The list appears only if it adds something to the card. With a file on show that takes two
  // results, otherwise one is enough.
  return (
    <SVSafeModal
      label="الإعلان الصوتي"
      visible={visible}
      onRequestClose={onClose}
      mustHaveSeen={outcome}
      maxHeight="96%"
      testID="ai-voice-studio"
    >
      <SVSheetHead
        title="الإعلان الصوتي"
        closeLabel="إغلاق الإعلان الصوتي"
        mustHaveSeen={outcome}
        onClose={onClose}
      />
      <ScrollView
        ref={scrollRef}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      >
        <View
          style={styles.order}
          onLayout={({ nativeEvent }) => (orderHeight.current = nativeEvent.layout.height)}
        >
          <SVAiStudioHero
            title="إعلان بصوت واضح"
            icon={<SVIcon name="mic-outline" size={24} color={colors.primary} />}
          />
          <ScriptCard studio={studio} />
          {studio.notices.map(({ orderId, orderName, text, isAccepted }) => (
            <SVLiveRegion key={orderId}>
              {orderName ? (
                <SVText type="label" color="textMuted" numberOfLines={2}>
                  {orderName}
                </SVText>
              ) : null}
              <SVText color={isAccepted ? "text" : "danger"}>{text}</SVText>
            </SVLiveRegion>
          ))}
          {studio.library.error ? (
            <SVNotice
              tone="danger"
              text={studio.library.error}
              onRetry={() => void studio.library.reload()}
            />
          ) : null}
          <SVButton
            icon="mic-outline"
            title="عرض السعر وإنشاء الإعلان"
            loading={loading}
            disabled={!studio.valid}
            mustHaveSeen={outcome}
            onPress={() => void studio.generate()}
          />
          {(loading || isUnderWay) && (
            <SVAiProgress
              title="جاري تجهيز الإعلان الصوتي"
              detail={fetched ? formatMediaTransferProgress({ progress: fetched }) : undefined}
            />
          )}
        </View>
        {file && <AdvertCard advert={file} studio={studio} />}
        {results.length > (file ? 1 : 0) && <AdvertLibrary adverts={results} onSelect={openAdvert} />}
        <SVText type="label" color="textMuted" align="center">
          تُحفظ الإعلانات على الهاتف الذي أنشأها، ولا تظهر على هاتف آخر.
        </SVText>
      </ScrollView>
    </SVSafeModal>
  );
}

const styles = StyleSheet.create({
  order: { gap: SV_SPACE[4] },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE.page },
});
