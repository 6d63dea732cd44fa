/*
 * Shows one library row as a card with a head that is always visible and a body that opens on
 * demand. The head takes its title and state from `titleOfRow` and `stateOfRow`; the body offers a
 * check for a pending order and the actions for each picture. Whether the card is open is decided
 * by the parent, and taps only report back through callbacks.
 */
import { StyleSheet, View } from "react-native";
import { serverTime } from "../../../../lib/dates";
import {
  makeStyles,
  row as rowStyle,
  SVButton,
  SVIcon,
  SVLiveRegion,
  SVPressable,
  SVSurface,
  SVText,
  useSVTheme,
} from "../../../../ui";
import { ResultPicture } from "../../shared/controls/ResultPicture";
import { SVAiGenerationStatus } from "../../shared/controls/SVAiGenerationStatus";
import { SVAiResultActions } from "../../shared/controls/SVAiResultActions";
import type { AiImageOrderRecord, AiImageResultRecord } from "../orders/imageRecords";
import { stateOfRow, titleOfRow, type LibraryRow } from "./libraryRows";

/**
 * The library takes these same callbacks and passes them through to each card unchanged, so an
 * action added here must also be supplied by the screen.
 */
export interface LibraryActions {
  /**
   * Called only for an order that is still pending, so `order` is not null at that point.
   */
  onCheck: (order: AiImageOrderRecord) => void;
  onPreview: (image: AiImageResultRecord) => void;
  onSave: (image: AiImageResultRecord) => void;
  onShare: (image: AiImageResultRecord) => void;
  onReuse: (image: AiImageResultRecord) => void;
}

interface LibraryCardProps extends LibraryActions {
  row: LibraryRow;
  /** Its result has just arrived, so screen readers read it aloud. */
  isNew: boolean;
  isOpen: boolean;
  onToggle: () => void;
  /**
   * One flag for the whole studio, not for this row: while it is set, the check, the save and
   * share actions and the reuse button of an open card all show or follow the busy state.
   */
  busy: boolean;
}

export function LibraryCard({ row, isNew, isOpen, onToggle, busy, ...actions }: LibraryCardProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { order, images } = row;
  // The first picture stands for the whole row. It is undefined when the row has none, which
  // selects the placeholder icon.
  const [thumbnail] = images;
  // Empty while the order is running, and the line is then left out. A finished order with a
  // picture and the price text "500" gives "جاهزة · 500".
  const state = stateOfRow(row);
  // Only the texts of a new result are in a live region. The two are different component types, so
  // React mounts the texts anew when `isNew` changes.
  const Texts = isNew ? SVLiveRegion : View;
  // The body needs a pending order or at least one picture besides `isOpen`. An order that failed
  // without pictures therefore opens without an empty, padded body.
  return (
    <SVSurface bordered>
      <SVPressable aria-expanded={isOpen} onPress={onToggle} style={styles.head}>
        {thumbnail ? (
          <ResultPicture image={thumbnail} style={styles.thumbnail} />
        ) : (
          <View style={[styles.thumbnail, styles.placeholder]}>
            <SVIcon name="image-outline" size={22} color={colors.textMuted} />
          </View>
        )}
        <Texts style={styles.texts}>
          <SVText numberOfLines={1} style={styles.title}>
            {titleOfRow(row)}
          </SVText>
          {state ? (
            <SVText type="label" color="textMuted">
              {state}
            </SVText>
          ) : null}
        </Texts>
        <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={18} color={colors.textMuted} />
      </SVPressable>
      {isOpen && (order?.pending || thumbnail) ? (
        <View style={styles.body}>
          {order?.pending ? (
            <SVAiGenerationStatus
              showLabel={false}
              startedAt={serverTime(order.createdAt)}
              checking={busy}
              onCheck={() => actions.onCheck(order)}
            />
          ) : null}
          {images.map((image) => (
            <View key={image.id} style={styles.result}>
              <SVPressable aria-label="معاينة الصورة" onPress={() => actions.onPreview(image)}>
                <ResultPicture image={image} style={styles.picture} />
              </SVPressable>
              <SVAiResultActions
                saving={busy}
                onSave={() => actions.onSave(image)}
                onShare={() => actions.onShare(image)}
              >
                <SVButton
                  title="استخدام كمرجع"
                  variant="ghost"
                  compact
                  disabled={busy}
                  onPress={() => actions.onReuse(image)}
                  style={styles.reuse}
                />
              </SVAiResultActions>
            </View>
          ))}
        </View>
      ) : null}
    </SVSurface>
  );
}

/**
 * `minWidth: 0` lets the texts shrink within the row, so a long title is cut to one line instead
 * of pushing the chevron out.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    head: { ...rowStyle, gap: space[3], padding: space[3] },
    thumbnail: { width: 52, height: 52, borderRadius: radius.sm, backgroundColor: colors.surfaceInteractive },
    placeholder: { alignItems: "center", justifyContent: "center" },
    texts: { flex: 1, minWidth: 0 },
    title: { fontWeight: "800" },
    body: { gap: space[4], padding: space[3], paddingTop: 0 },
    result: { gap: space[2] },
    picture: {
      width: "100%",
      aspectRatio: 1,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
      resizeMode: "contain",
    },
    reuse: { minHeight: 44 },
  }),
);
