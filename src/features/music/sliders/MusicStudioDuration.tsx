/*
 * Shows the slider for the song's length and translates between its position and seconds.
 * `songLengthRange` gives the limits, `durationSliderValue` turns the form's values into a
 * position, and `secondsAt` turns a moved position back into seconds for the form. The component
 * keeps no state: each change goes out through `actions` and returns in `values`. The button for
 * the automatic length appears only once a length was chosen.
 */
import { StyleSheet, View } from "react-native";
import { clamp } from "../../../lib/clamp";
import { SV_SPACE, SVButton } from "../../../ui";
import type { MusicCoverLimits } from "../catalog/coverCatalog";
import type { MusicForm } from "../form/musicForm";
import { formatPlaybackTime } from "../replies/formats";
import { durationSliderValue, secondsAt, songLengthRange } from "./songLength";
import { SVUnitSlider } from "./SVUnitSlider";

interface MusicStudioDurationProps {
  values: Pick<MusicForm, "duration" | "durationMode"> & { sliderScope: string };
  actions: {
    beginAdjustment: () => void;
    changeDurationSeconds: (seconds: number) => void;
    changeDurationMode: (mode: "source" | "custom") => void;
  };
  limits?: Partial<MusicCoverLimits>;
  /** The length of the source recording, in seconds. */
  sourceDuration?: number | null;
}

/**
 * The labels below say "five seconds" in words, so they must change together with this number.
 */
const STEP_SECONDS = 5;
/**
 * "increment" and "decrement" are React Native's standard names for adjustable controls. The
 * handler compares with the first, so renaming it would turn every step into a decrease.
 */
const STEPS = [
  { name: "increment", label: "زيادة خمس ثوانٍ" },
  { name: "decrement", label: "تقليل خمس ثوانٍ" },
];

/** The length of the song. Until the user chooses one, it is that of the source. */
export function MusicStudioDuration({ values, actions, limits, sourceDuration }: MusicStudioDurationProps) {
  const range = songLengthRange(limits);
  const { min, max } = range;
  // `seconds` is a number even while `automatic` is true. The text then says "تلقائية", but a
  // screen reader's step still starts from it.
  const { automatic, seconds, fraction } = durationSliderValue({ ...values, ...range, sourceDuration });
  return (
    <View style={styles.length}>
      <SVUnitSlider
        label="مدة الأغنية"
        value={fraction}
        precision={max - min}
        interactionKey={values.sliderScope}
        onInteractionStart={actions.beginAdjustment}
        onChange={(place) => actions.changeDurationSeconds(secondsAt(place, range))}
        displayValue={automatic ? "تلقائية" : formatPlaybackTime(seconds)}
        formatValue={(place) => formatPlaybackTime(secondsAt(place, range))}
        minimumLabel={formatPlaybackTime(min)}
        maximumLabel={formatPlaybackTime(max)}
        accessibilityValue={{
          min,
          max,
          now: seconds,
          text: automatic ? "المدة تلقائية" : `${seconds} ثانية`,
        }}
        accessibilityActions={STEPS}
        onAccessibilityAction={({ nativeEvent }) => {
          const step = nativeEvent.actionName === "increment" ? STEP_SECONDS : -STEP_SECONDS;
          // Keeps a step inside the limits: with a maximum of 240, a step up from 238 gives 240,
          // not 243.
          actions.changeDurationSeconds(clamp(seconds + step, min, max));
        }}
      />
      {automatic ? null : (
        <SVButton
          title="مدة تلقائية"
          variant="secondary"
          compact
          onPress={() => actions.changeDurationMode("source")}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ length: { gap: SV_SPACE[2] } });
