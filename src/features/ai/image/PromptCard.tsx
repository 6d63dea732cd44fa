/*
 * Lets the agent describe the wanted picture and attach reference pictures. The card holds no
 * input itself: text, removals and additions go through `form`, and the new values come back in
 * `form.input`. Picking is asynchronous, and a failure is handed to the parent, which decides how
 * to report it.
 */
import { StyleSheet, View } from "react-native";
import {
  faded,
  makeStyles,
  ON_FILL,
  row,
  SVIcon,
  SVPressable,
  SVStoredImage,
  SVSurface,
  SVText,
  SVTextField,
  useSVTheme,
} from "../../../ui";
import { PROMPT_LIMIT } from "./request/imageRequest";
import type { ImageInputForm } from "./request/useImageInput";

interface PromptCardProps {
  form: ImageInputForm;
  /**
   * Blocks typing, removing and adding together, so the input can't change through this card while
   * it is locked.
   */
  disabled: boolean;
  onFieldFocus: () => void;
  /**
   * Receives whatever `pickImages` rejects with. The handler is attached at the call, so a failed
   * pick doesn't become an unhandled rejection.
   */
  onPickFailed: (error: unknown) => void;
}

export function PromptCard({ form, disabled, onFieldFocus, onPickFailed }: PromptCardProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  // Each picture's `uri` is its React key and so must be unique in the list. Removal compares the
  // objects instead and passes a new array to `setImages`, leaving the current one unchanged. The
  // counter uses `prompt.length`, which counts UTF-16 units: one emoji such as 😀 adds 2.
  const { prompt, images } = form.input;

  return (
    <SVSurface bordered style={styles.card}>
      <View>
        <SVTextField
          label="ماذا تريد أن تصمم"
          aria-label="وصف الصورة"
          placeholder="صف الصورة أو التعديل المطلوب…"
          value={prompt}
          onChangeText={form.setPrompt}
          onFocus={onFieldFocus}
          maxLength={PROMPT_LIMIT}
          multiline
          editable={!disabled}
          inputStyle={styles.words}
        />
        <SVText type="label" color="textMuted" align="left" ltr style={styles.counter}>
          {`${prompt.length}/${PROMPT_LIMIT}`}
        </SVText>
      </View>
      <View style={styles.pictures}>
        {images.map((image) => (
          <View key={image.uri} style={styles.tile}>
            <SVStoredImage uri={image.uri} style={styles.picture} />
            <SVPressable
              aria-label="إزالة المرجع"
              disabled={disabled}
              hitSlop={10}
              onPress={() => form.setImages(images.filter((other) => other !== image))}
              style={styles.remove}
            >
              <SVIcon name="close" size={15} color={ON_FILL} />
            </SVPressable>
          </View>
        ))}
        <SVPressable
          aria-label="إضافة صور مرجعية"
          disabled={disabled}
          onPress={() => void form.pickImages().catch(onPickFailed)}
          style={[styles.tile, styles.add, disabled && faded]}
        >
          <SVIcon name="images-outline" size={22} color={colors.primary} />
          <SVText type="meta" color="textSecondary" align="center">
            صور مرجعية
          </SVText>
        </SVPressable>
      </View>
    </SVSurface>
  );
}

/**
 * Serves as the widest a tile may get and as the least height of the add button. On a narrow
 * screen the button can thus become narrower than 76 but not lower, which keeps room for its icon
 * and label. Four full tiles need 304 points before the gaps between them.
 */
const TILE = 76;

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[3] },
    words: { height: 156, lineHeight: 24 },
    counter: { marginTop: space[1] },
    pictures: { ...row, gap: space[2] },
    // Tiles can shrink, as four of them are a little too wide for a narrow phone.
    tile: { flex: 1, maxWidth: TILE, borderRadius: radius.sm },
    picture: {
      width: "100%",
      aspectRatio: 1,
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
    remove: {
      position: "absolute",
      top: 4,
      left: 4,
      width: 24,
      height: 24,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
      backgroundColor: colors.overlay,
    },
    add: {
      alignSelf: "stretch",
      minHeight: TILE,
      alignItems: "center",
      justifyContent: "center",
      gap: space[1],
      padding: space[1],
      borderWidth: 1,
      borderStyle: "dashed",
      borderColor: colors.lineStrong,
      backgroundColor: colors.surfaceSubtle,
    },
  }),
);
