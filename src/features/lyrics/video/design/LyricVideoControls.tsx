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
  isDarkMode: boolean;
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
  isDarkMode,
  form,
  lyrics = "",
  onChange,
  disabled = false,
  onBusy = () => undefined,
}: LyricVideoControlsProps) {
  const { error, isPicking, pickImage } = usePicturePick(form.imageUri, onChange, onBusy);
  const common = { isDarkMode, disabled: disabled || isPicking };
  return (
    <View style={styles.form}>
      <PictureField
        isDarkMode={isDarkMode}
        hasPicture={form.imageUri !== ""}
        isPicking={isPicking}
        disabled={disabled}
        error={error}
        onPick={() => void pickImage()}
      />
      <SVRadioRow
        {...common}
        title="موضع الكلمات"
        options={LYRIC_VIDEO_PLACEMENTS}
        selected={form.placement}
        onSelect={(placement) => onChange({ placement })}
      />
      <View style={styles.looks}>
        <SVText isDarkMode={isDarkMode} style={styles.title}>
          أسلوب جاهز
        </SVText>
        <View style={styles.buttons}>
          {READY_LOOKS.map(({ id, label, look }) => (
            <SVButton
              key={id}
              {...common}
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
        {...common}
        title="لون الكلمات"
        options={LYRIC_VIDEO_COLORS}
        selected={form.color}
        onSelect={(color) => onChange({ color })}
        colorOf={(color) => color}
      />
      <SVRadioRow
        {...common}
        title="الخط"
        options={LYRIC_VIDEO_FONTS}
        selected={form.font}
        onSelect={(font) => onChange({ font })}
      />
      <SVRadioRow
        {...common}
        title="حجم الكلمات"
        options={LYRIC_VIDEO_SIZES}
        selected={form.size}
        onSelect={(size) => onChange({ size })}
      />
      <SVRadioRow
        {...common}
        title="حركة الكلمات"
        options={LYRIC_VIDEO_STYLES}
        selected={form.effect}
        onSelect={(effect) => onChange({ effect })}
      />
      <SVRadioRow
        {...common}
        title="خلفية الكلمات"
        options={LYRIC_VIDEO_BACKDROPS}
        selected={form.backdrop}
        onSelect={(backdrop) => onChange({ backdrop })}
      />
      <SVSurface isDarkMode={isDarkMode} bordered radius="md">
        <SVSwitchRow
          {...common}
          title="إظهار ملصق Sarvo (الأيقونة والاسم)"
          subtitle={form.watermark ? "مفعّلة" : "مخفية"}
          value={form.watermark}
          onValueChange={(watermark) => onChange({ watermark })}
        />
      </SVSurface>
      <StylePreview isDarkMode={isDarkMode} form={form} lyrics={lyrics} />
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
