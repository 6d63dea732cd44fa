/*
 * Shows a tool's pictures as a row of tiles and lets the user pick, replace or remove them. It
 * keeps no state: the pictures are read from the tool's form in the studio, and each press goes
 * back through `pickImages` or `removeImage`, whose change arrives with the next render. `min` and
 * `max` decide how many tiles appear, how the texts are worded and whether the button for picking
 * several is there.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  ON_FILL,
  row,
  SVButton,
  SVIcon,
  SVPressable,
  SVStoredImage,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { getImageRangeText } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";

interface ImageListProps {
  studio: AiVideoStudio;
  tool: VideoToolId;
  min: number;
  max: number;
}

export function ImageList({ studio, tool, min, max }: ImageListProps) {
  const { pickImages, removeImage } = studio;
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { images } = studio.requestState.forms[tool];
  // At least `min` tiles, more if there are more pictures, never above `max`. With min 1 and max
  // 3, no picture or one gives 1 tile, two give 2, and five would still give 3. An optional tile
  // is therefore not shown empty; further pictures are added with the button below.
  const slots = Math.min(max, Math.max(min, images.length));
  return (
    <View style={styles.list}>
      <View style={styles.slots}>
        {Array.from({ length: slots }, (_, slot) => {
          // Undefined for a tile beyond the last picture, which selects the empty tile below.
          const image = images[slot];
          // Passing `slot` aims the pick at this one tile. The button for several pictures leaves
          // it out, so that call isn't tied to a position.
          const pick = () => void pickImages(tool, max, slot);
          // The remove button lies beside the picture's pressable, not inside it, so that a press
          // on it doesn't also open the picker. It is 28 points wide, and `hitSlop` asks for 8
          // more on each side, 44 in all.
          return image ? (
            <View key={slot} style={styles.slot}>
              <SVPressable aria-label={`تغيير الصورة ${slot + 1}`} onPress={pick}>
                <SVStoredImage uri={image.uri} style={styles.picture} />
              </SVPressable>
              <SVPressable
                aria-label={`إزالة الصورة ${slot + 1}`}
                hitSlop={8}
                onPress={() => removeImage(tool, slot)}
                style={styles.remove}
              >
                <SVIcon name="close" size={16} color={ON_FILL} />
              </SVPressable>
            </View>
          ) : (
            <SVPressable key={slot} onPress={pick} style={[styles.slot, styles.empty]}>
              <SVIcon name="image-outline" size={26} color={colors.primary} />
              <SVText align="center" style={styles.name}>
                {`صورة ${slot + 1}`}
              </SVText>
              <SVText type="label" color="textMuted" align="center">
                اضغط للرفع
              </SVText>
            </SVPressable>
          );
        })}
      </View>
      {max > 1 ? (
        <View style={styles.several}>
          <SVButton
            title={min === max ? "اختيار الصور دفعة واحدة" : "إضافة صورة اختيارية أو اختيار الكل"}
            icon="albums-outline"
            variant="secondary"
            compact
            onPress={() => void pickImages(tool, max)}
          />
          <SVText type="label" color="textMuted" align="center">
            {min === max
              ? `${getImageRangeText(min, max)} مطلوبة لهذا الطلب`
              : `المطلوب ${getImageRangeText(min, min)}، ويمكن حتى ${max} صور`}
          </SVText>
        </View>
      ) : null}
    </View>
  );
}

/**
 * Shared by the tile's minimum height and the picture, so that a row doesn't jump when an empty
 * tile is filled.
 */
const HEIGHT = 148;

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    list: { gap: space[3] },
    slots: { ...row, alignItems: "stretch", gap: space[2] },
    slot: { flex: 1, minHeight: HEIGHT, borderRadius: radius.md, overflow: "hidden" },
    picture: { width: "100%", height: HEIGHT, backgroundColor: colors.surfaceInteractive },
    remove: {
      position: "absolute",
      top: space[2],
      left: space[2],
      width: 28,
      height: 28,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.pill,
      backgroundColor: colors.overlay,
    },
    empty: {
      alignItems: "center",
      justifyContent: "center",
      gap: space[1],
      padding: space[2],
      borderWidth: 1,
      borderStyle: "dashed",
      borderColor: colors.primary,
      backgroundColor: colors.surfaceSubtle,
    },
    name: { fontWeight: "800" },
    several: { gap: space[1] },
  }),
);
