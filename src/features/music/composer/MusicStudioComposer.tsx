/*
 * Lays out the form of a song, which is either a composition or a cover, and opens two sheets over
 * it: one for the performance, one for the lyrics assistant. The form's values come in through
 * `values`, and edits go out through `actions`, so no text is kept here. The only own state is
 * which sheet and which list are open. That list state is handed to both `StyleFields` and
 * `PerformanceFields`, which is why it lives in their common parent.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVText, SVTextField } from "../../../ui";
import { AiMusicAssistantPanel, type MusicAssistant } from "../../lyrics/assistant";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { musicFormLimits } from "../form/formLimits";
import { isComposition } from "../form/musicForm";
import type { MusicCoverForm } from "../form/useAiMusicCoverForm";
import type { MusicSourceAudio } from "../source/musicSource";
import { Entry } from "./Entry";
import { LyricsEditor } from "./LyricsEditor";
import { PerformanceFields } from "./PerformanceFields";
import { performanceText } from "./performanceText";
import { Pill } from "./Pill";
import { maxLengthFor } from "./maxLengthFor";
import { Sheet } from "./Sheet";
import { StyleFields } from "./StyleFields";

/**
 * `StyleFields` and `PerformanceFields` import this with `import type`, which is erased, so there
 * is no import cycle at run time although this file imports both of them.
 */
export interface ComposerProps extends Pick<MusicCoverForm, "values" | "actions"> {
  catalog: MusicCoverCatalog | null;
}

interface MusicStudioComposerProps extends ComposerProps {
  /**
   * Only its duration is used, and only for a cover. The sheet gets null for a composition and
   * undefined for a cover without audio.
   */
  audio: MusicSourceAudio | null;
  assistant: MusicAssistant;
  /**
   * Reaches the title, lyrics and style fields of the page itself, but not the fields inside the
   * sheets.
   */
  onFieldFocus: () => void;
}

/**
 * Passed through `maxLengthFor`: a title of 95 characters gives max(80, 95) = 95, so it stays
 * whole and can't grow.
 */
const TITLE_CHARS = 80;

/** The settings of the song: its lyrics, its style and its performance. */
export function MusicStudioComposer({ audio, assistant, onFieldFocus, ...form }: MusicStudioComposerProps) {
  const { values, actions, catalog } = form;
  // One value for both sheets, so they can't be visible together.
  const [sheet, setSheet] = useState<"assistant" | "options" | null>(null);
  /** The id of the open list. Only one is open at a time, here or in the sheet. */
  const [openList, setOpenList] = useState("");
  // Spread into both groups of fields. Whatever id a list reports replaces the previous one, so
  // opening "model" closes "styleGroup".
  const lists = { openList, onToggleList: setOpenList };
  const composes = isComposition(values);
  // Every mode but "vocal" marks the second pill, so exactly one pill is active.
  const isVocal = values.mode === "vocal";

  // Also clears the open list, because that state outlives the sheet: a list left open would still
  // be open the next time. The assistant runs this too, through `onApplied`.
  function closeSheet(): void {
    setSheet(null);
    setOpenList("");
  }

  return (
    <View style={styles.composer}>
      <View style={styles.heading}>
        <SVText type="title" role="heading" style={styles.fill}>
          {composes ? "تأليف الأغنية" : "إعداد الكوفر"}
        </SVText>
        <View role="radiogroup" style={styles.modes}>
          <Pill title="غناء" active={isVocal} onPress={() => actions.changeMode("vocal")} />
          <Pill title="موسيقى" active={!isVocal} onPress={() => actions.changeMode("instrumental")} />
        </View>
      </View>
      {composes ? (
        <SVTextField
          aria-label="عنوان الأغنية"
          placeholder="عنوان الأغنية"
          value={values.title}
          onChangeText={actions.changeTitle}
          onFocus={onFieldFocus}
          maxLength={maxLengthFor(values.title, TITLE_CHARS)}
        />
      ) : null}
      {isVocal ? (
        <LyricsEditor
          lyrics={values.lyrics}
          limits={musicFormLimits(values, catalog)}
          onChange={actions.changeLyrics}
          onFieldFocus={onFieldFocus}
          assistantTitle={composes ? "تحسين الكلمات" : "المساعد"}
          onAssistant={() => setSheet("assistant")}
        />
      ) : null}
      <StyleFields {...form} {...lists} onFieldFocus={onFieldFocus} />
      <Entry
        icon="options-outline"
        label="ضبط الأداء"
        preview={performanceText(values)}
        optional
        onPress={() => setSheet("options")}
      />
      <Sheet visible={sheet === "options"} title="إعدادات الأداء" onClose={closeSheet}>
        <PerformanceFields {...form} {...lists} sourceDuration={composes ? null : audio?.duration} />
      </Sheet>
      <Sheet visible={sheet === "assistant"} title="مساعد الكلمات" onClose={closeSheet} scrollsItself>
        <AiMusicAssistantPanel
          assistant={assistant}
          onUndo={actions.undoAssistantRecommendation}
          hasUndo={actions.hasAssistantUndo}
          isUndone={actions.assistantIsUndone}
          onApplied={closeSheet}
        />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  composer: { gap: SV_SPACE[4] },
  heading: { ...row, flexWrap: "wrap", gap: SV_SPACE[2] },
  fill: { flexGrow: 1 },
  modes: { ...row, gap: SV_SPACE[2] },
});
