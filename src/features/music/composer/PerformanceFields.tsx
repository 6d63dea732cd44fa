/*
 * Renders the controls inside the performance sheet. It keeps no state: each control shows
 * something from `values` and reports changes to `actions`, and the id of the open list comes from
 * the parent. What is shown depends on two questions. A composition has no reference to follow, so
 * it lacks the fidelity list and the `audioWeight` slider, and only the vocal mode offers a voice.
 */
import { SVButton, SVTextField } from "../../../ui";
import {
  AI_MUSIC_COVER_FIDELITY,
  AI_MUSIC_COVER_VARIETY,
  AI_MUSIC_COVER_VOICES,
} from "../catalog/musicChoices";
import { CompactSelect } from "../controls/CompactSelect";
import { musicFormLimits } from "../form/formLimits";
import { isComposition } from "../form/musicForm";
import { MusicStudioDuration } from "../sliders/MusicStudioDuration";
import { SVUnitSlider } from "../sliders/SVUnitSlider";
import type { ComposerProps } from "./MusicStudioComposer";
import { maxLengthFor } from "./maxLengthFor";
import type { OpenList } from "./StyleFields";

/**
 * The order here is the order of the sliders. `as const` keeps each `weight` a literal type, so
 * that it can index `effectiveWeights` and be passed to `changeWeight` without a cast.
 */
const WEIGHTS = [
  { weight: "audioWeight", label: "الحفاظ على المرجع" },
  { weight: "styleWeight", label: "الالتزام بالنمط" },
  { weight: "weirdnessConstraint", label: "الإبداع" },
] as const;

/** All settings of the song except its lyrics and its style. */
export function PerformanceFields({
  values,
  actions,
  catalog,
  openList,
  onToggleList,
  sourceDuration,
}: ComposerProps & OpenList & { sourceDuration?: number | null }) {
  // Hides the controls that concern the reference, and makes the title's placeholder one that
  // doesn't call it optional.
  const composes = isComposition(values);
  // Computed at each render, as the limits depend on the current values and on the catalog, which
  // may be null.
  const { titleChars, negativeTagsChars } = musicFormLimits(values, catalog);
  // Makes the props that tie a select to the shared open list: with `openList` "voice",
  // `list("voice")` is open and `list("model")` is closed. An id must differ from the others here
  // and from "styleGroup" and "stylePreset" in `StyleFields`, or two lists would open at once.
  const list = (id: string) => ({ id, open: openList === id, onToggle: onToggleList });
  // A fragment, so that each control is a direct child of the sheet's scrolling content and gets
  // its `gap`. In the titles of the models only the first underscore becomes a space: "V6_WILD" is
  // shown as "V6 WILD".
  return (
    <>
      <SVTextField
        label="عنوان النتيجة"
        aria-label="عنوان الأغنية"
        placeholder={composes ? "عنوان الأغنية" : "عنوان اختياري"}
        value={values.title}
        onChangeText={actions.changeTitle}
        maxLength={maxLengthFor(values.title, titleChars)}
      />
      {values.mode === "vocal" ? (
        <CompactSelect
          {...list("voice")}
          label="نوع الصوت"
          value={values.voice}
          items={AI_MUSIC_COVER_VOICES}
          onChange={actions.changeVoice}
        />
      ) : null}
      {composes ? null : (
        <CompactSelect
          {...list("fidelity")}
          label="الالتزام بالمرجع"
          value={values.fidelity}
          items={AI_MUSIC_COVER_FIDELITY}
          onChange={actions.changeFidelity}
        />
      )}
      <MusicStudioDuration
        values={values}
        actions={actions}
        limits={catalog?.limits}
        sourceDuration={sourceDuration}
      />
      <CompactSelect
        {...list("model")}
        label="محرك التوليد"
        value={values.model}
        items={values.supportedModels.map((id) => ({ id, title: id.replace("_", " ") }))}
        onChange={actions.changeModel}
      />
      <CompactSelect
        {...list("variety")}
        label="التنوع"
        value={values.variety}
        items={AI_MUSIC_COVER_VARIETY}
        onChange={actions.changeVariety}
      />
      <SVTextField
        label="استبعاد أنماط"
        placeholder="أنماط أو أصوات لا تريدها"
        value={values.negativeTags}
        onChangeText={actions.changeNegativeTags}
        maxLength={maxLengthFor(values.negativeTags, negativeTagsChars)}
        multiline
      />
      {WEIGHTS.map(({ weight, label }) =>
        composes && weight === "audioWeight" ? null : (
          <SVUnitSlider
            key={weight}
            label={label}
            value={values.effectiveWeights[weight]}
            interactionKey={values.sliderScope}
            onInteractionStart={actions.beginAdjustment}
            onChange={(value) => actions.changeWeight(weight, value)}
          />
        ),
      )}
      <SVButton title="إعادة ضبط الأوزان" variant="secondary" onPress={actions.resetWeights} />
    </>
  );
}
