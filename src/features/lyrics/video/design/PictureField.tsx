/*
 * Draws the picture's part of the form: the button, a hint and the last error. It keeps no state;
 * the pick itself runs in the caller.
 */
import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVButton, SVText } from "../../../../ui";

interface PictureFieldProps {
  hasPicture: boolean;
  isPicking: boolean;
  disabled: boolean;
  /**
   * Empty when there is nothing to report; the error line is then left out.
   */
  error: string;
  onPick: () => void;
}

/** The picture that fills the video. */
export function PictureField({ hasPicture, isPicking, disabled, error, onPick }: PictureFieldProps) {
  // The button's title and the hint both follow `hasPicture`, so they change together once the
  // caller has stored a picture.
  return (
    <View style={styles.field}>
      <SVText style={styles.title}>صورة الفيديو</SVText>
      <SVButton
        title={hasPicture ? "تغيير الصورة" : "اختيار صورة من المعرض"}
        icon="image-outline"
        variant="secondary"
        compact
        loading={isPicking}
        disabled={disabled}
        onPress={onPick}
      />
      <SVText type="label" color={hasPicture ? "success" : "textMuted"}>
        {hasPicture ? "الصورة جاهزة للاستخدام كما هي." : "الفيديو بنفس مقاس صورتك دون قص."}
      </SVText>
      {error ? (
        <SVText color="danger" aria-live="polite">
          {error}
        </SVText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: SV_SPACE[2] },
  title: { fontWeight: "800" },
});
