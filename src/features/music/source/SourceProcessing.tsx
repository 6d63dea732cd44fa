/*
 * Shows a card that explains separation or WAV conversion, with one button that opens the dialog
 * for it. The dialog belongs to the processing controller from the caller. The card only hands the
 * selected recording over, in one of two ways, depending on whether it came from the library.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVIcon, SVSurface, SVText, useSVTheme } from "../../../ui";
import type { MusicProcessingController } from "../processing/useAiMusicProcessing";
import type { MusicSourceAudio } from "./musicSource";

interface SourceProcessingProps {
  operation: "separation" | "wav";
  audio: MusicSourceAudio | null;
  /** The server can separate or convert this source. */
  isPossible: boolean;
  processing: MusicProcessingController;
}

/**
 * Has an entry for each operation the props allow. "as const" keeps the icon names as literal
 * types, which a plain string would lose.
 */
const CARDS = {
  wav: {
    icon: "musical-note-outline",
    title: "تحويل إلى WAV",
    text: "اختر مسارًا مولّدًا أو مفصولًا يدعم التحويل من مكتبتك. الملفات المحلية تحتاج فصلًا أولًا.",
    button: "عرض سعر التحويل",
  },
  separation: {
    icon: "git-branch-outline",
    title: "فصل الغناء أو الآلات",
    text: "اختر التسجيل ثم حدّد المسارات المطلوبة.",
    button: "إعداد الفصل وعرض السعر",
  },
} as const;

/** Opens the dialog that separates or converts the selected source. */
export function SourceProcessing({ operation, audio, isPossible, processing }: SourceProcessingProps) {
  const { colors } = useSVTheme();
  const { icon, title, text, button } = CARDS[operation];

  function open(): void {
    // Only a generated recording has the ids of an order and a track. An uploaded one is handed
    // over as it is, and without a recording nothing opens.
    if (audio?.kind !== "generated") {
      if (audio) processing.openUploaded(audio);
      return;
    }
    const { sourceOrderId, sourceAudioId, fileName, duration } = audio;
    // The order and the track are put together from the recording's own fields, not looked up.
    // Whether the operation is possible was settled before, because the button is disabled while
    // isPossible is false.
    processing.open(
      operation,
      { orderId: sourceOrderId, status: "completed", mediaExpired: false },
      { id: sourceAudioId, title: fileName, url: "", duration, canSeparate: true, canConvertWav: true },
    );
  }

  return (
    <SVSurface bordered style={styles.card}>
      <View style={styles.heading}>
        <SVIcon name={icon} size={22} color={colors.primary} />
        <SVText type="section" role="heading" style={styles.title}>
          {title}
        </SVText>
      </View>
      <SVText color="textSecondary">{text}</SVText>
      <SVButton title={button} disabled={!audio || !isPossible || processing.busy} onPress={open} />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: SV_SPACE[3], padding: SV_SPACE[4] },
  heading: { ...row, gap: SV_SPACE[2] },
  title: { flex: 1 },
});
