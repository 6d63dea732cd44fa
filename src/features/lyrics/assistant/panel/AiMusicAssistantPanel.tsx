import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { SV_SPACE } from "../../../../ui";
import type { MusicAssistant } from "../useAiMusicAssistant";
import { AssistantForm } from "./AssistantForm";
import { OpenResult } from "./OpenResult";

export interface AiMusicAssistantPanelProps {
  assistant: MusicAssistant | null;
  /** Undoes the assistant's changes to the song, or restores them. */
  onUndo: () => void;
  hasUndo: boolean;
  isUndone: boolean;
  /** The result is in the song. */
  onApplied: () => void;
}

/**
 * The lyric assistant, from its price to the finished lyrics. It fills its parent, a sheet with a fixed height, and keeps
 * its fields above the keyboard itself.
 */
export function AiMusicAssistantPanel({ assistant, ...props }: AiMusicAssistantPanelProps) {
  return assistant ? <Panel assistant={assistant} {...props} /> : null;
}

function Panel({
  assistant,
  onApplied,
  ...props
}: AiMusicAssistantPanelProps & { assistant: MusicAssistant }) {
  const { preview, previewOrderId, styleMode, openPanel } = assistant;
  useEffect(() => openPanel(), [openPanel]);

  return (
    <View aria-label={styleMode === "preserve" ? "تحسين الكلمات" : "مساعد الموسيقى"} style={styles.panel}>
      {preview ? (
        <OpenResult key={previewOrderId} assistant={assistant} preview={preview} onApplied={onApplied} />
      ) : (
        <AssistantForm assistant={assistant} {...props} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, paddingHorizontal: SV_SPACE.page },
});
