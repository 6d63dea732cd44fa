/*
 * Lets the user pick how a track is split and, in the advanced mode, which single stem is taken
 * out. Both choices are patches to the open request, sent through `form.onChange`, while the open
 * or closed stem list and its search text go to the parent through `onStemList`. The component
 * therefore keeps no state, and what it shows follows from its props. The server's capabilities
 * limit which modes and stems are offered.
 */
import { StyleSheet, View } from "react-native";
import { faded, makeStyles, row, SearchBox, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";
import type { MusicProcessingCapabilities } from "../catalog/coverCatalog";
import type { ProcessingForm } from "./ProcessingField";
import { findStems, SEPARATION_MODES, stemLabel } from "./stems";

/**
 * The parent replaces this state as a whole, so a caller that changes one field must pass the
 * other along: toggling the list keeps the search, and typing keeps `isOpen`.
 */
interface StemList {
  isOpen: boolean;
  search: string;
}

interface SeparationFieldsProps {
  form: ProcessingForm;
  server: MusicProcessingCapabilities;
  stemList: StemList;
  onStemList: (list: StemList) => void;
}

/** Selects the stems into which a track is separated. */
export function SeparationFields({ form, server, stemList, onStemList }: SeparationFieldsProps) {
  const { composer, disabled, onChange } = form;
  const { isOpen, search } = stemList;
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { separationMode, stemName } = composer;
  // The search runs over the names the server offers, not over a fixed list. An empty result is
  // shown as a message in place of the buttons.
  const stems = findStems(server.stemNames, search);

  // Used for modes and stems alike. Collapsing the list and clearing the search here means that
  // the picker next opens with the full list, and that switching modes leaves no old search
  // behind.
  function choose(patch: Partial<Pick<typeof composer, "separationMode" | "stemName">>): void {
    onChange(patch);
    onStemList({ isOpen: false, search: "" });
  }

  // The stem picker exists in `split_stem_advanced` alone. While the form is disabled its list is
  // hidden but `isOpen` stays as it was, so the list reappears once the form is enabled again.
  return (
    <View style={styles.fields}>
      <SVText style={styles.label}>نوع الفصل</SVText>
      <View role="radiogroup" aria-label="نوع الفصل" style={styles.modes}>
        {SEPARATION_MODES.filter(({ id }) => server.separationModes.includes(id)).map(
          ({ id, title, icon }) => {
            // Modes come in the order of `SEPARATION_MODES`, whatever order the server lists them
            // in, and a server mode without an entry there isn't drawn. If the request's mode
            // isn't among those drawn, no radio is checked.
            const isSelected = id === separationMode;
            const color = isSelected ? colors.primary : colors.textMuted;
            return (
              <SVPressable
                key={id}
                role="radio"
                aria-label={title}
                aria-checked={isSelected}
                disabled={disabled}
                onPress={() => choose({ separationMode: id })}
                style={[styles.choice, isSelected && styles.selected, disabled && faded]}
              >
                <SVIcon name={icon} size={20} color={color} />
                <SVText style={styles.title}>{title}</SVText>
                {isSelected ? <SVIcon name="checkmark-circle" size={20} color={color} /> : null}
              </SVPressable>
            );
          },
        )}
      </View>
      {separationMode === "split_stem_advanced" ? (
        <>
          <SVPressable
            aria-label={`الآلة: ${stemLabel(stemName) || "اختر الآلة"}`}
            aria-expanded={isOpen}
            disabled={disabled}
            onPress={() => onStemList({ isOpen: !isOpen, search })}
            style={[styles.choice, disabled && faded]}
          >
            <SVText style={styles.title}>{stemLabel(stemName) || "اختر الآلة"}</SVText>
            <SVIcon name={isOpen ? "chevron-up" : "chevron-down"} size={18} color={colors.textMuted} />
          </SVPressable>
          {isOpen && !disabled ? (
            <>
              <SearchBox
                label="البحث عن آلة"
                placeholder="ابحث عن آلة..."
                text={search}
                onChange={(typed) => onStemList({ isOpen, search: typed })}
              />
              <View style={styles.stems}>
                {stems.map((name) => (
                  <SVPressable
                    key={name}
                    aria-label={stemLabel(name)}
                    onPress={() => choose({ stemName: name })}
                    style={[styles.stem, name === stemName && styles.selected]}
                  >
                    <SVText>{stemLabel(name)}</SVText>
                  </SVPressable>
                ))}
              </View>
              {stems.length ? null : (
                <SVText color="textMuted" align="center">
                  لا توجد آلة بهذا الاسم.
                </SVText>
              )}
            </>
          ) : null}
        </>
      ) : null}
    </View>
  );
}

/**
 * `choice` is shared by the mode radios and the button that opens the stem list. `selected` has to
 * follow `choice` or `stem` in a style array, because it overrides the border colour they set.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    fields: { gap: space[3] },
    label: { fontWeight: "800" },
    modes: { gap: space[2] },
    choice: {
      ...row,
      gap: space[3],
      minHeight: size.button,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    title: { flex: 1, fontWeight: "700" },
    stems: { ...row, flexWrap: "wrap", gap: space[2] },
    stem: {
      minHeight: size.touch,
      justifyContent: "center",
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
    },
  }),
);
