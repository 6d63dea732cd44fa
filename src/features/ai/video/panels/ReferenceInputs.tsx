/*
 * Lets the user save a named set of pictures as a reference, and choose or delete a saved one. The
 * upper card edits the studio's draft name and pictures. Below it, each saved reference is a row
 * that sets the selected id, and a last card shows all pictures of the selected reference. State
 * lives in the studio and its reference library; both components here only read it and call back.
 */
import { StyleSheet, View } from "react-native";
import {
  makeStyles,
  row,
  SVButton,
  SVIconButton,
  SVNotice,
  SVPressable,
  SVStoredImage,
  SVSurface,
  SVText,
  SVTextField,
  useSVTheme,
} from "../../../../ui";
import { EmptyLibrary } from "../../shared/library/EmptyLibrary";
import type { AiVideoReference } from "../references/useAiVideoReferenceLibrary";
import { MAX_REFERENCE_IMAGES } from "../request/validation";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { ImageList } from "./ImageList";

interface ReferenceInputsProps {
  studio: AiVideoStudio;
  onFieldFocus: () => void;
}

/** Saves products or persons that should look the same in every video, and selects a saved one. */
export function ReferenceInputs({ studio, onFieldFocus }: ReferenceInputsProps) {
  const { references } = studio;
  const styles = useStyles();
  // This is the tapped reference, or the first in the list if the tapped id isn't found. The last
  // card therefore shows as soon as one reference exists, even before a tap.
  const { selectedReference } = references;
  // An order takes its pictures from the selected reference, as picturesOf shows, so the pictures
  // of the upper card count for a video only once they are saved and that reference is chosen. The
  // save button waits while pictures are being prepared, but it isn't disabled by a missing name
  // or picture.
  return (
    <>
      <SVNotice
        title="متى تستخدمها؟"
        text="ارفع صورًا واضحة لنفس المنتج أو الشخصية، ثم اكتب مشهدًا جديدًا مثل: اجعل المنتج على طاولة فاخرة بإضاءة ذهبية."
      />
      <SVSurface bordered style={styles.card}>
        <SVText type="section">إضافة مرجع جديد</SVText>
        <SVTextField
          aria-label="اسم المرجع"
          placeholder="اسم المرجع: عطر المتجر، شخصية الإعلان، شعار المحل..."
          value={studio.referenceName}
          onChangeText={studio.setReferenceName}
          onFocus={onFieldFocus}
        />
        <ImageList studio={studio} tool="reference" min={1} max={MAX_REFERENCE_IMAGES} />
        <SVButton
          title="حفظ المرجع للاستخدام"
          icon="bookmark-outline"
          variant="secondary"
          loading={studio.isSavingReference}
          disabled={studio.isPreparing}
          onPress={() => void studio.addReferenceToLibrary()}
        />
      </SVSurface>
      <SVText type="section">اختر المرجع</SVText>
      {references.references.length ? null : (
        <EmptyLibrary
          library={references.library}
          icon="scan-circle-outline"
          title="لا توجد مراجع محفوظة. أضف مرجعًا أولًا حتى تبدأ."
        />
      )}
      {references.references.map((reference, place) => (
        <ReferenceChip
          key={reference.id}
          studio={studio}
          reference={reference}
          place={place}
          isSelected={reference.id === selectedReference?.id}
        />
      ))}
      {selectedReference ? (
        <SVSurface bordered style={styles.card}>
          <SVText style={styles.name}>{`المرجع المختار: ${selectedReference.name}`}</SVText>
          <View style={styles.pictures}>
            {selectedReference.images.map(({ uri }) => (
              <SVStoredImage key={uri} uri={uri} style={styles.picture} />
            ))}
          </View>
        </SVSurface>
      ) : null}
    </>
  );
}

interface ReferenceChipProps {
  studio: AiVideoStudio;
  reference: AiVideoReference;
  /** The row's place in the list. After a deletion, the next row is under the finger. */
  place: number;
  /**
   * Computed by the parent from the resolved selection, so the row used by default is marked too,
   * not just one that was tapped.
   */
  isSelected: boolean;
}

/**
 * One saved reference: a radio area that selects it, and next to it a separate delete button. The
 * two are siblings, so pressing delete doesn't also select the row.
 */
function ReferenceChip({ studio, reference, place, isSelected }: ReferenceChipProps) {
  const { references } = studio;
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { id, name, images } = reference;
  // At most three thumbnails are drawn, while the label counts all images. The delete button's
  // mustHaveSeen value changes when a row moves up: once the row at place 1 is deleted, the one at
  // place 2 passes "place 1".
  return (
    <View style={[styles.chip, isSelected && styles.selected]}>
      <SVPressable
        role="radio"
        aria-checked={isSelected}
        onPress={() => references.setSelectedReferenceId(id)}
        style={styles.choice}
      >
        <View style={styles.thumbnails}>
          {images.slice(0, 3).map(({ uri }, index) => (
            <SVStoredImage key={uri} uri={uri} style={[styles.thumbnail, index > 0 && styles.overlapping]} />
          ))}
        </View>
        <View style={styles.texts}>
          <SVText color={isSelected ? "primary" : "text"} numberOfLines={1} style={styles.name}>
            {name}
          </SVText>
          <SVText type="label" color="textMuted">
            {`${images.length} صورة مرجعية`}
          </SVText>
        </View>
      </SVPressable>
      <SVIconButton
        icon="trash-outline"
        label={`حذف المرجع ${name}`}
        color={colors.danger}
        mustHaveSeen={`place ${place}`}
        onPress={() => void studio.deleteReferenceFromLibrary(id)}
      />
    </View>
  );
}

/**
 * The second and third thumbnails get a negative right margin, so that they overlap, and their
 * border in the surface colour keeps the edges apart. The minWidth of 0 lets the texts shrink, so
 * a long name is cut to one line and leaves room for the delete button.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: { gap: space[3], padding: space[3] },
    name: { fontWeight: "800" },
    pictures: { ...row, gap: space[2] },
    picture: { width: 72, height: 72, borderRadius: radius.sm },
    chip: {
      ...row,
      gap: space[2],
      padding: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    choice: { ...row, flex: 1, minWidth: 0, gap: space[3] },
    thumbnails: row,
    thumbnail: {
      width: 40,
      height: 40,
      borderWidth: 2,
      borderColor: colors.surface,
      borderRadius: radius.sm,
    },
    overlapping: { marginRight: -space[4] },
    texts: { flex: 1, minWidth: 0 },
  }),
);
