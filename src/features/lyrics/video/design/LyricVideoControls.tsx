/*
 * Shows the controls for a lyric video's design: picture, placement, ready looks, colour, font,
 * size, effect, backdrop and watermark, with a preview below them. It holds no copy of the design.
 * A control sends a patch with the changed fields through `onChange`, and the new values appear
 * once the caller passes them back in `form`. Picking a picture is the one slow step;
 * `usePicturePick` runs it and supplies the error and the busy state.
 */
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVSwitchRow, SVSurface, SVText } from "../../../../ui";
import { SVRadioRow } from "../../../ai/shared/controls/SVRadioRow";
import {
  LYRIC_VIDEO_BACKDROPS,
  LYRIC_VIDEO_COLORS,
  LYRIC_VIDEO_FONTS,
  LYRIC_VIDEO_PLACEMENTS,
  LYRIC_VIDEO_SIZES,
  LYRIC_VIDEO_STYLES,
  type LyricVideoOptions,
} from "../videoOptions";
import { PictureField } from "./PictureField";
import { READY_LOOKS } from "./readyLooks";
import { StylePreview } from "./StylePreview";
import { usePicturePick } from "./usePicturePick";

interface LyricVideoControlsProps {
  /**
   * An empty `imageUri` means that no picture has been chosen yet.
   */
  form: LyricVideoOptions;
  /** The song's lyrics, if they are known. The preview shows some of them. */
  lyrics?: string;
  /** Called with the changed fields. */
  onChange: (patch: Partial<LyricVideoOptions>) => void;
  disabled?: boolean;
  /** True while a picture is being picked and checked. */
  onBusy?: (isBusy: boolean) => void;
}

/** The form for the design of a lyric video. The caller stores the design. */
export function LyricVideoControls({
  form,
  lyrics = "",
  onChange,
  disabled = false,
  onBusy = () => undefined,
}: LyricVideoControlsProps) {
  // `onChange` also receives the picked picture, as one patch with its address, width and height,
  // so the preview never gets a new picture with the old one's size.
  const { error, isPicking, pickImage } = usePicturePick(form.imageUri, onChange, onBusy);
  // A pick keeps the `onChange` of the render in which it began. If the caller merges patches into
  // that render's form, a change made in the meantime would be lost, so the other controls are
  // locked until the pick ends.
  const isLocked = disabled || isPicking;
  // The picture field gets `disabled` and `isPicking` separately, because its button shows a pick
  // as loading. A ready look sends four fields at once, so the rows for font, size, effect and
  // backdrop move with it, while placement, colour and watermark stay as they were.
  return (
    <View style={styles.form}>
      <PictureField
        hasPicture={form.imageUri !== ""}
        isPicking={isPicking}
        disabled={disabled}
        error={error}
        onPick={() => void pickImage()}
      />
      <SVRadioRow
        disabled={isLocked}
        title="موضع الكلمات"
        options={LYRIC_VIDEO_PLACEMENTS}
        selected={form.placement}
        onSelect={(placement) => onChange({ placement })}
      />
      <View style={styles.looks}>
        <SVText style={styles.title}>أسلوب جاهز</SVText>
        <View style={styles.buttons}>
          {READY_LOOKS.map(({ id, label, look }) => (
            <SVButton
              key={id}
              disabled={isLocked}
              title={label}
              label={`أسلوب ${label}`}
              variant="secondary"
              compact
              onPress={() => onChange(look)}
              style={styles.button}
            />
          ))}
        </View>
      </View>
      <SVRadioRow
        disabled={isLocked}
        title="لون الكلمات"
        options={LYRIC_VIDEO_COLORS}
        selected={form.color}
        onSelect={(color) => onChange({ color })}
        colorOf={(color) => color}
      />
      <SVRadioRow
        disabled={isLocked}
        title="الخط"
        options={LYRIC_VIDEO_FONTS}
        selected={form.font}
        onSelect={(font) => onChange({ font })}
      />
      <SVRadioRow
        disabled={isLocked}
        title="حجم الكلمات"
        options={LYRIC_VIDEO_SIZES}
        selected={form.size}
        onSelect={(size) => onChange({ size })}
      />
      <SVRadioRow
        disabled={isLocked}
        title="حركة الكلمات"
        options={LYRIC_VIDEO_STYLES}
        selected={form.effect}
        onSelect={(effect) => onChange({ effect })}
      />
      <SVRadioRow
        disabled={isLocked}
        title="خلفية الكلمات"
        options={LYRIC_VIDEO_BACKDROPS}
        selected={form.backdrop}
        onSelect={(backdrop) => onChange({ backdrop })}
      />
      <SVSurface bordered radius="md">
        <SVSwitchRow
          disabled={isLocked}
          title="إظهار ملصق Sarvo (الأيقونة والاسم)"
          subtitle={form.watermark ? "مفعّلة" : "مخفية"}
          value={form.watermark}
          onValueChange={(watermark) => onChange({ watermark })}
        />
      </SVSurface>
      <StylePreview form={form} lyrics={lyrics} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: SV_SPACE[5] },
  looks: { gap: SV_SPACE[2] },
  title: { fontWeight: "800" },
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});
