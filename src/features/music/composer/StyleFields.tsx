/*
 * Edits the style of a song as free text and, for a cover, offers presets in two linked lists: the
 * first picks a group, the second a preset of that group. The selected preset and the text belong
 * to the form, but the group that is shown is local state. `useShownGroup` keeps the two in step:
 * a new preset from anywhere moves the list to its group, and browsing the groups leaves the form
 * alone.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVText, SVTextField } from "../../../ui";
import { AI_MUSIC_STYLE_GROUPS, findStylePreset, getStylePresetsForGroup } from "../catalog/stylePresets";
import { CompactSelect } from "../controls/CompactSelect";
import { musicFormLimits } from "../form/formLimits";
import { isComposition } from "../form/musicForm";
import type { ComposerProps } from "./MusicStudioComposer";
import { maxLengthFor } from "./maxLengthFor";

export interface OpenList {
  /** The id of the list that is open; empty for none. */
  openList: string;
  /**
   * Receives the id that becomes `openList`; an empty one closes the open list.
   */
  onToggleList: (id: string) => void;
}

/** The style of the song, as a text. A cover also has a list of presets. */
export function StyleFields({
  values,
  actions,
  catalog,
  openList,
  onToggleList,
  onFieldFocus,
}: ComposerProps & OpenList & { onFieldFocus: () => void }) {
  // `setGroupId` calls no action, so opening another group only changes which presets are offered.
  const [groupId, setGroupId] = useShownGroup(values.stylePreset);
  // "custom" comes first in every group, so it can be picked whichever group is shown.
  const presets = [{ id: "custom", title: "مخصص" }, ...getStylePresetsForGroup(groupId)];
  return (
    <View style={styles.fields}>
      <SVText type="section" role="heading">
        النمط والتوزيع
      </SVText>
      {isComposition(values) ? null : (
        <View style={styles.lists}>
          <View style={styles.list}>
            <CompactSelect
              id="styleGroup"
              label="اللون"
              value={groupId}
              items={AI_MUSIC_STYLE_GROUPS}
              onChange={setGroupId}
              open={openList === "styleGroup"}
              onToggle={onToggleList}
            />
          </View>
          <View style={styles.list}>
            <CompactSelect
              id="stylePreset"
              label="النمط"
              value={values.stylePreset}
              items={presets}
              onChange={(id) => actions.selectStylePreset(findStylePreset(id))}
              open={openList === "stylePreset"}
              onToggle={onToggleList}
            />
          </View>
        </View>
      )}
      <SVTextField
        aria-label="وصف النمط الموسيقي"
        placeholder="الإيقاع والآلات وأسلوب الغناء..."
        value={values.stylePrompt}
        onChangeText={actions.changeStylePrompt}
        onFocus={onFieldFocus}
        maxLength={maxLengthFor(values.stylePrompt, musicFormLimits(values, catalog).styleChars)}
        multiline
        inputStyle={styles.description}
      />
    </View>
  );
}

type StyleGroupId = (typeof AI_MUSIC_STYLE_GROUPS)[number]["id"];

/**
 * Looks the group up in the list instead of returning the preset's own `group`, so the result is
 * an id that the first select can show. It is undefined for an unknown preset.
 */
const groupOf = (presetId: string): StyleGroupId | undefined =>
  AI_MUSIC_STYLE_GROUPS.find(({ id }) => id === findStylePreset(presetId)?.group)?.id;

/** The group of the selected preset, until the user opens another one. */
function useShownGroup(presetId: string) {
  // Stores the group together with the preset it was shown for, so that a later change of preset
  // can be noticed.
  const [shown, setShown] = useState({ presetId, groupId: groupOf(presetId) ?? "yemen" });
  // Setting state while rendering makes React render again at once, before the old group is shown.
  // The new state holds the current `presetId`, so the condition is false the next time and there
  // is no loop. A preset without a group keeps the group that was open.
  if (shown.presetId !== presetId) setShown({ presetId, groupId: groupOf(presetId) ?? shown.groupId });
  // Saves the user's group under the current preset, so the check above leaves it alone until the
  // preset changes.
  return [shown.groupId, (groupId: StyleGroupId) => setShown({ presetId, groupId })] as const;
}

const styles = StyleSheet.create({
  fields: { gap: SV_SPACE[3] },
  lists: { ...row, alignItems: "flex-start", gap: SV_SPACE[3] },
  list: { flex: 1, minWidth: 0 },
  description: { height: 88, lineHeight: 22 },
});
