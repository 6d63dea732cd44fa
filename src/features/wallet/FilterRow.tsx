import { StyleSheet, View } from "react-native";
import { SV_SPACE, SVChoiceChips, type SVChoiceChipsProps, SVText } from "../../ui";
import type { FilterTable } from "./filters";

interface FilterRowProps {
  /** Names the choice. `showCaption` is false if the card around the chips already does. */
  caption: string;
  showCaption?: boolean;
  layout?: SVChoiceChipsProps<string>["layout"];
  filters: FilterTable;
  activeKey: string;
  onChange: (key: string) => void;
}

/** A caption over a row of chips. The row scrolls sideways, unless `layout` says otherwise. */
export function FilterRow({
  caption,
  showCaption = true,
  layout,
  filters,
  activeKey,
  onChange,
}: FilterRowProps) {
  return (
    <View style={styles.group}>
      {showCaption ? (
        <SVText type="label" color="textMuted">
          {caption}
        </SVText>
      ) : null}
      <SVChoiceChips
        label={caption}
        layout={layout}
        choices={filters.map(({ key, label }) => ({ value: key, label }))}
        selected={activeKey}
        onSelect={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({ group: { gap: SV_SPACE[1] } });
