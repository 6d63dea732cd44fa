/*
 * Draws one sound's card: a play button, a slider rail, the two times and a line of waiting or
 * error text. The parent hands in the player's status and the callbacks, so nothing here talks to
 * a player. Position, duration and the playing and waiting flags are worked out anew on each
 * render, and they fall back to rest while the card isn't active. The single piece of state is the
 * fraction being dragged, which covers the real position until useSVScrubber reports a release or
 * a cancel. A release or a tap becomes a seek in seconds.
 */
import { useState } from "react";
import { StyleSheet, View, type AccessibilityActionEvent } from "react-native";
import type { AudioStatus } from "../../../../platform/audio";
import { makeStyles, ON_FILL, SVIcon, SVPressable, SVSpinner, SVText, useSVTheme } from "../../../../ui";
import { isLoadingPhase, type AiPlaybackPhase } from "../playback/audioPlayback";
import { formatMediaTransferProgress } from "./formatMediaTransferProgress";
import { formatPlaybackTime } from "./formatPlaybackTime";
import { useSVScrubber } from "./useSVScrubber";

export interface SVAudioTransportProps {
  /** The player has loaded this sound. */
  active: boolean;
  /**
   * Null when the card isn't the active one or there is no player; an active card then counts as
   * waiting.
   */
  status: AudioStatus | null;
  onPlay: () => void;
  /**
   * Receives an absolute position in seconds, not a fraction or an offset.
   */
  onSeek: (seconds: number) => void;
  /**
   * Any non-empty text switches the card to a fixed retry message; the text itself isn't
   * displayed.
   */
  error?: string;
  phase?: AiPlaybackPhase;
  /** The progress of the local copy's download. */
  loadingProgress?: number | null;
}

const STEP_SECONDS = 10;

/** Play button, position and duration of a sound. */
export function SVAudioTransport({
  active,
  status,
  onPlay,
  onSeek,
  error = "",
  phase = "idle",
  loadingProgress = 0,
}: SVAudioTransportProps) {
  // A fraction of the rail from 0 to 1, or null when nothing is dragged. Since 0 is a real drag
  // position, compare with null and not by truthiness.
  const [dragged, setDragged] = useState<number | null>(null);
  const styles = useStyles();
  const { colors } = useSVTheme();

  // Stays 0 until a length is known, which blocks seeking, empties the rail and shows dashes as
  // the total.
  const duration = active ? Math.max(0, status?.duration ?? 0) : 0;
  // Kept within the duration, so a time of 131 in a sound of 130 seconds reads as 130.
  const position = active ? Math.min(duration, Math.max(0, status?.currentTime ?? 0)) : 0;
  const isPlaying = active && status?.playing === true;
  // An error ends the waiting, so the play icon returns for another try. A null status already
  // satisfies the isLoaded test, so isBuffering is read from an existing status.
  const isWaiting =
    active && !error && (isLoadingPhase(phase) || status?.isLoaded !== true || status.isBuffering);
  const canSeek = active && !isLoadingPhase(phase) && status?.isLoaded === true && duration > 0;

  const { drag, tap } = useSVScrubber({
    enabled: canSeek,
    onChange: setDragged,
    onCommit: (fraction) => {
      // Hands the rail back to the reported position before the seek. Letting go at 0.25 of a
      // sound of 130 seconds asks for 32.5.
      setDragged(null);
      onSeek(fraction * duration);
    },
    onCancel: () => setDragged(null),
  });
  // `??` keeps a drag to the far left at 0, where `||` would jump back to the playing position.
  // The check on duration avoids 0 / 0, which would give a NaN width.
  const fraction = dragged ?? (duration > 0 ? position / duration : 0);

  function step({ nativeEvent }: AccessibilityActionEvent): void {
    const seconds = nativeEvent.actionName === "increment" ? STEP_SECONDS : -STEP_SECONDS;
    // The actions stay declared on a disabled slider, hence the check here. At 125 of 130 seconds
    // an increment goes to 130, and at 4 a decrement goes to 0.
    if (canSeek) onSeek(Math.min(duration, Math.max(0, position + seconds)));
  }

  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <SVPressable
          aria-label={isPlaying ? "إيقاف الصوت مؤقتًا" : "تشغيل الصوت"}
          onPress={onPlay}
          style={styles.play}
        >
          {isWaiting ? (
            <SVSpinner size="small" color={ON_FILL} />
          ) : (
            <SVIcon name={isPlaying ? "pause" : "play"} size={20} color={ON_FILL} />
          )}
        </SVPressable>
        <View style={styles.progress}>
          <View
            {...drag}
            accessible
            role="slider"
            aria-label="موضع تشغيل الصوت"
            aria-valuemin={0}
            aria-valuemax={Math.round(duration)}
            aria-valuenow={Math.round(position)}
            aria-disabled={!canSeek}
            accessibilityActions={[{ name: "increment" }, { name: "decrement" }]}
            onAccessibilityAction={step}
          >
            <SVPressable {...tap} role="none" accessible={false} focusable={false} style={styles.rail}>
              <View style={styles.line}>
                <View style={[styles.fill, { width: `${fraction * 100}%` }]} />
              </View>
              <View style={[styles.thumb, { left: `${fraction * 100}%` }, !canSeek && styles.still]} />
            </SVPressable>
          </View>
          <View style={styles.times}>
            <SVText type="label" color="textMuted" align="left" ltr>
              {formatPlaybackTime(dragged === null ? position : dragged * duration)}
            </SVText>
            <SVText type="label" color="textMuted" align="left" ltr>
              {duration > 0 ? formatPlaybackTime(duration) : "—:—"}
            </SVText>
          </View>
        </View>
      </View>
      {active && (error || isWaiting) ? (
        <SVText type="label" aria-live="polite" style={{ color: error ? colors.danger : colors.textMuted }}>
          {error ? "تعذر تشغيل المقطع. اضغط تشغيل للمحاولة مرة أخرى." : waitingText(phase, loadingProgress)}
        </SVText>
      ) : null}
    </View>
  );
}

/**
 * The percentage belongs to the download of the local copy, as in "50%" for 0.5. Null is handled
 * here because the formatter would otherwise append its own downloading text.
 */
function waitingText(phase: AiPlaybackPhase, progress: number | null): string {
  if (phase !== "local_downloading") return "جاري تحميل الصوت…";
  const preparing = "جاري تجهيز المقطع للتشغيل…";
  return progress === null ? preparing : `${preparing} ${formatMediaTransferProgress({ progress })}`;
}

/**
 * The thumb's left margin of -7 is half its width of 14, which centres it on the percentage. The
 * line and the thumb ignore touches, so that the scrubber measures a touch against the rail and
 * not against one of them.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    card: {
      gap: space[1],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceRaised,
    },
    // Time runs from left to right, so the button is on the left.
    row: { flexDirection: "row", alignItems: "center", gap: space[3] },
    play: {
      width: size.touch,
      height: size.touch,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    progress: { flex: 1, minWidth: 0 },
    rail: { height: 28, justifyContent: "center" },
    line: {
      height: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
      overflow: "hidden",
      pointerEvents: "none",
    },
    fill: { height: "100%", backgroundColor: colors.primary },
    thumb: {
      position: "absolute",
      width: 14,
      height: 14,
      marginLeft: -7,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      pointerEvents: "none",
    },
    still: { opacity: 0.45 },
    times: { flexDirection: "row", justifyContent: "space-between" },
  }),
);
