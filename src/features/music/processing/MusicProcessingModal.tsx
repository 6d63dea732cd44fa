/*
 * Draws the dialog in which a song tool is set up, priced and ordered. The controller's `composer`
 * drives it: null hides the dialog, its operation selects the fields, and its quote, error and
 * finished tracks decide what stands below them. Changes go back through `change`, and the one
 * main button calls `execute` for both the price and the order. Only the picking of a picture and
 * the state of the stem list are kept here.
 */
import { useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import {
  row,
  SV_SPACE,
  SVButton,
  SVIconButton,
  SVNotice,
  SVSafeModal,
  SVText,
  useScrollToEnd,
} from "../../../ui";
import { LyricVideoControls } from "../../lyrics/video";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { formatMoney } from "../replies/formats";
import { ExtendFields, ReplaceFields } from "./EditFields";
import type { MusicProcessingComposer } from "./openRequest";
import type { ProcessingForm } from "./ProcessingField";
import { ReadyTracks, type ReadyTracksProps } from "./ReadyTracks";
import { SeparationFields } from "./SeparationFields";
import { TRACK_PROCESSES } from "./trackProcesses";
import type { MusicProcessingController } from "./useAiMusicProcessing";

/**
 * `ready` is left out because the dialog takes it from the composer; the remaining props are
 * passed on to `ReadyTracks`.
 */
interface MusicProcessingModalProps extends Omit<ReadyTracksProps, "ready"> {
  /**
   * Asks only for the members that are used, so a test can pass a small object.
   */
  controller: Pick<
    MusicProcessingController,
    "composer" | "busy" | "isOrdering" | "change" | "close" | "execute"
  >;
  catalog: MusicCoverCatalog | null;
}

/** The settings, the price and the order of a song tool. */
export function MusicProcessingModal({ controller, catalog, ...saving }: MusicProcessingModalProps) {
  const { composer, busy, isOrdering, change, close, execute } = controller;
  const [isPicking, setPicking] = useState(false);
  // Kept here and not in `SeparationFields`, so the open list and its search text don't depend on
  // that component staying mounted.
  const [stemList, setStemList] = useState({ isOpen: false, search: "" });
  const body = useRef<ScrollView>(null);
  // The error is drawn below the fields and may be out of view in a long form, so a new one brings
  // the end into view.
  useScrollToEnd(body, composer?.error);
  // Picking a picture counts as busy for the main button and the backdrop, although the controller
  // knows nothing about it.
  const isBusy = busy || isPicking;
  // Empty while there is no composer, when the dialog isn't visible either.
  const title = TRACK_PROCESSES.find(({ id }) => id === composer?.operation)?.title ?? "";

  function fieldsOf(form: ProcessingForm) {
    switch (form.composer.operation) {
      case "separation":
        // The modes and stems come from the catalog, so there is nothing to choose from until it
        // is there.
        return catalog ? (
          <SeparationFields
            form={form}
            server={catalog.processing}
            stemList={stemList}
            onStemList={setStemList}
          />
        ) : null;
      case "extend":
        return <ExtendFields form={form} />;
      case "replace":
        return <ReplaceFields form={form} />;
      case "lyrics_timing":
        // Gets `busy` and not `isBusy`: this component itself reports the picking through
        // `onBusy`.
        return (
          <LyricVideoControls
            form={form.composer}
            lyrics={form.composer.fullLyrics}
            onChange={change}
            disabled={busy}
            onBusy={setPicking}
          />
        );
      // A tool without settings, such as the conversion to WAV, goes straight to the price.
      default:
        return null;
    }
  }

  // Head and footer lie outside the scroll view and stay in sight. If the result is `ready`, the
  // tracks to save replace the whole footer, so nothing can be ordered again.
  return (
    <SVSafeModal
      label={title}
      visible={composer !== null}
      keyboardDismissFirst
      dismissOnBackdrop={!isBusy}
      onRequestClose={close}
      maxHeight="88%"
    >
      {composer ? (
        <>
          <View style={styles.head}>
            <SVText type="title" role="heading" style={styles.title}>
              {title}
            </SVText>
            <SVIconButton
              icon="close"
              label="إغلاق"
              mustHaveSeen={composer.error}
              disabled={isOrdering || isPicking}
              onPress={close}
            />
          </View>
          <ScrollView
            ref={body}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.content}
            style={styles.body}
          >
            <SVText color="textSecondary" numberOfLines={2}>
              {composer.sourceTitle}
            </SVText>
            {fieldsOf({ composer, disabled: busy, onChange: change })}
            {composer.error ? (
              <SVText color="danger" aria-live="polite">
                {composer.error}
              </SVText>
            ) : null}
            {composer.ready ? <ReadyTracks {...saving} ready={composer.ready} /> : null}
          </ScrollView>
          {composer.ready ? null : (
            <View style={styles.footer}>
              {composer.isUploading ? <SVNotice isBusy plain text="جارٍ رفع التسجيل" /> : null}
              {composer.quote ? (
                <SVText type="title" align="center" aria-live="polite">
                  {formatMoney(composer.quote.price, composer.quote.currency)}
                </SVText>
              ) : null}
              <SVButton
                title={mainAction(composer)}
                loading={isBusy}
                mustHaveSeen={[composer.quote?.quoteId, composer.reusableTimingOrderId, composer.error]}
                disabled={isIncomplete(composer)}
                onPress={execute}
              />
            </View>
          )}
        </>
      ) : null}
    </SVSafeModal>
  );
}

/**
 * Names what the next press does. A timing that was paid for comes first, whether or not there is
 * a quote; otherwise the first press fetches the price and the second one orders.
 */
function mainAction({ reusableTimingOrderId, quote }: MusicProcessingComposer): string {
  if (reusableTimingOrderId) return "تصدير دون خصم";
  return quote ? "تأكيد الطلب" : "عرض السعر";
}

/**
 * While the song's details are being fetched, the request could go out without them. A lyric video
 * also needs its picture, even if the export is free.
 */
const isIncomplete = ({ operation, editContextLoading, imageUri }: MusicProcessingComposer) =>
  editContextLoading || (operation === "lyrics_timing" && !imageUri);

/**
 * `flexShrink` lets the body give way when the content exceeds the dialog's maximum height, so it
 * scrolls and the footer isn't pushed out.
 */
const styles = StyleSheet.create({
  head: { ...row, gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
  title: { flex: 1 },
  body: { flexShrink: 1 },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
  footer: { gap: SV_SPACE[2], paddingHorizontal: SV_SPACE.page, paddingVertical: SV_SPACE[3] },
});
