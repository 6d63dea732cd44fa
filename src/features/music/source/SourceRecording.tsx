/*
 * Shows the source of the music: a card with the selected recording or, while there is none, two
 * buttons to choose one from the phone or from the library. Whether audio is null decides between
 * the two. Choosing, replacing and removing are left to the caller's callbacks, and the new state
 * comes back through the props.
 */
import { StyleSheet, View } from "react-native";
import {
  faded,
  makeStyles,
  ON_FILL,
  row,
  SVIcon,
  SVIconButton,
  SVPressable,
  SVSpinner,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../ui";
import { formatPlaybackTime } from "../replies/formats";
import type { MusicSourceAudio } from "./musicSource";

interface SourceRecordingProps {
  audio: MusicSourceAudio | null;
  /**
   * True while a file is being picked. If no recording is selected yet, the phone button shows a
   * spinner during that time.
   */
  picking: boolean;
  disabled: boolean;
  /**
   * Serves both the first choice and the replacement of a selected recording.
   */
  onPick: () => void;
  onClear: () => void;
  /**
   * Only offered while no recording is selected.
   */
  onLibrary: () => void;
}

/** The selected recording, or the buttons to select one. */
export function SourceRecording({
  audio,
  picking,
  disabled,
  onPick,
  onClear,
  onLibrary,
}: SourceRecordingProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Picking locks every button, so that no second picker is opened and the recording isn't removed
  // in the meantime. The phone button isn't faded while picking, which keeps its spinner clearly
  // visible, but the library button is.
  const isLocked = disabled || picking;
  return (
    <>
      <View style={styles.heading}>
        <SVText type="title" role="heading" style={styles.texts}>
          ابدأ بمقطع صوتي
        </SVText>
        <SVText type="label" color="textMuted">
          المصدر
        </SVText>
      </View>
      {audio ? (
        <SVSurface bordered style={styles.recording}>
          <View style={styles.tile}>
            <SVIcon name="musical-notes" size={22} color={colors.primary} />
          </View>
          <View style={styles.texts}>
            <SVText numberOfLines={1} style={styles.name}>
              {audio.fileName || "تسجيل صوتي"}
            </SVText>
            <SVText type="label" color="textMuted">
              {originText(audio)}
            </SVText>
          </View>
          <SVIconButton icon="swap-horizontal" label="استبدال الملف" disabled={isLocked} onPress={onPick} />
          <SVIconButton icon="close" label="إزالة الملف" disabled={isLocked} onPress={onClear} />
        </SVSurface>
      ) : (
        <View style={styles.ways}>
          <SVPressable
            aria-busy={picking}
            disabled={isLocked}
            onPress={onPick}
            style={[styles.way, styles.fromPhone, disabled && !picking && faded]}
          >
            {picking ? (
              <SVSpinner color={ON_FILL} />
            ) : (
              <SVIcon name="cloud-upload-outline" size={26} color={ON_FILL} />
            )}
            <SVText align="center" style={[styles.name, styles.onFill]}>
              من الجهاز
            </SVText>
          </SVPressable>
          <SVPressable disabled={isLocked} onPress={onLibrary} style={[styles.way, isLocked && faded]}>
            <SVIcon name="albums-outline" size={26} color={colors.primary} />
            <SVText align="center" style={styles.name}>
              من مكتبتي
            </SVText>
          </SVPressable>
        </View>
      )}
    </>
  );
}

/**
 * Returns the line under the file's name: the origin and, if it is known, the length. Each kind
 * other than "generated" is described as coming from the phone.
 */
function originText({ kind, duration }: MusicSourceAudio): string {
  const origin = kind === "generated" ? "من مكتبتك" : "من جهازك";
  // A length of 0 counts as unknown, so the dot and the time are both left out.
  return duration ? `${origin} · ${formatPlaybackTime(duration)}` : origin;
}

/**
 * The texts may shrink to a width of 0, so a long file name is cut to its one line and doesn't
 * push the two icon buttons out of the card. The two ways share the row equally and are stretched
 * to the same height. In the component, fromPhone has to come after way, because it replaces that
 * style's border and background colours.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    heading: { ...row, gap: space[3] },
    texts: { flex: 1, minWidth: 0 },
    recording: { ...row, gap: space[2], padding: space[3] },
    tile: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    name: { fontWeight: "800" },
    ways: { ...row, alignItems: "stretch", gap: space[3] },
    way: {
      flex: 1,
      minHeight: 96,
      alignItems: "center",
      justifyContent: "center",
      gap: space[2],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    fromPhone: { borderColor: colors.primary, backgroundColor: colors.primary },
    onFill: { color: ON_FILL },
  }),
);
