/*
 * Shows the tabs that select the studio's operation and, above them, the source recording, except
 * for a composition. It keeps no state of its own: the operation, the recording and what is
 * possible come from the caller, and taps go back through the callbacks. Under the tabs, a hint
 * from missingText tells why a selected separation or conversion can't be done with the current
 * source.
 */
import { StyleSheet, View } from "react-native";
import {
  faded,
  makeStyles,
  row,
  SVIcon,
  SVPressable,
  SVText,
  useSVTheme,
  type SVIconName,
} from "../../../ui";
import type { StudioOperation } from "../form/musicForm";
import type { MusicSourceAudio } from "./musicSource";
import { SourceRecording } from "./SourceRecording";

interface MusicStudioSourcePanelProps {
  audio: MusicSourceAudio | null;
  picking: boolean;
  disabled: boolean;
  onPick: () => void;
  onClear: () => void;
  onLibrary: () => void;
  operation: StudioOperation;
  onOperation: (operation: StudioOperation) => void;
  /**
   * When false, the composition tab is disabled.
   */
  canCompose: boolean;
  /**
   * Like canWav, this doesn't disable a tab. It only decides whether a hint appears once the tab
   * is selected.
   */
  canSeparate: boolean;
  canWav: boolean;
}

/**
 * The tabs appear in this order. The id is what onOperation receives and what is compared with the
 * selected operation.
 */
const OPERATIONS: readonly { id: StudioOperation; title: string; icon: SVIconName }[] = [
  { id: "cover", title: "كوفر", icon: "disc-outline" },
  { id: "generate", title: "تأليف ذكي", icon: "sparkles-outline" },
  { id: "separation", title: "فصل المسارات", icon: "git-branch-outline" },
  { id: "wav", title: "تحويل WAV", icon: "musical-note-outline" },
];

/** Selects the source recording and the operation. A composition needs no recording, but keeps it selected. */
export function MusicStudioSourcePanel({
  operation,
  onOperation,
  canCompose,
  canSeparate,
  canWav,
  ...source
}: MusicStudioSourcePanelProps) {
  // At this point source holds the props that weren't taken out above, and all of them are passed
  // to SourceRecording. A new prop for this panel alone has to be taken out too.
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Without a recording the second argument is false, so the hints are then the same as for a file
  // from the phone.
  const hint = missingText(operation, source.audio?.kind === "generated", { canSeparate, canWav });
  return (
    <View style={styles.panel}>
      {operation === "generate" ? null : <SourceRecording {...source} />}
      <SVText type="section" role="heading">
        ماذا تريد أن تفعل؟
      </SVText>
      <View role="tablist" style={styles.operations}>
        {OPERATIONS.map(({ id, title, icon }) => {
          const isSelected = id === operation;
          // Separation and conversion stay selectable even if the source doesn't allow them,
          // because their hint is only shown after they are selected.
          const isDisabled = source.disabled || (id === "generate" && !canCompose);
          return (
            <SVPressable
              key={id}
              role="tab"
              aria-selected={isSelected}
              disabled={isDisabled}
              onPress={() => onOperation(id)}
              style={[styles.operation, isSelected && styles.selected, isDisabled && faded]}
            >
              <SVIcon name={icon} size={18} color={isSelected ? colors.primary : colors.textMuted} />
              <SVText color={isSelected ? "text" : "textMuted"} style={styles.operationTitle}>
                {title}
              </SVText>
            </SVPressable>
          );
        })}
      </View>
      {hint ? (
        <SVText color="textMuted" aria-live="polite">
          {hint}
        </SVText>
      ) : null}
    </View>
  );
}

/** Returns why the selected operation isn't possible with this source, or an empty text. */
function missingText(
  operation: StudioOperation,
  isFromLibrary: boolean,
  { canSeparate, canWav }: { canSeparate: boolean; canWav: boolean },
): string {
  // For a library recording the text is about that recording. Otherwise it says that the service
  // must first be set up on the server.
  if (operation === "separation" && !canSeparate) {
    return isFromLibrary
      ? "الفصل غير متاح لهذا المرجع حاليًا."
      : "خدمة الفصل تحتاج تفعيلها وتسعيرها في الخادم قبل التنفيذ.";
  }
  // A file from the phone is not a dead end: the text names separating it first, or choosing a
  // suitable track from the library.
  if (operation === "wav" && !canWav) {
    return isFromLibrary
      ? "اختر مسارًا قابلًا للتحويل إلى WAV من المكتبة."
      : "يتوفر WAV بعد فصل الملف، أو باختيار مسار مؤهل من المكتبة.";
  }
  // Covers and compositions always end here. The panel then leaves out the hint's element
  // altogether.
  return "";
}

const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    panel: { gap: space[3] },
    operations: {
      ...row,
      flexWrap: "wrap",
      gap: space[1],
      padding: space[1],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceInteractive,
    },
    operation: {
      ...row,
      // Two per row.
      flexGrow: 1,
      flexBasis: "45%",
      justifyContent: "center",
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[2],
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.surface },
    operationTitle: { flexShrink: 1, fontWeight: "800" },
  }),
);
