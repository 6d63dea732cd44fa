/*
 * Lets the user choose a model and the options that go with it. Values are read from the tool's
 * form, while the lists of durations, resolutions and ratios come from the tool's entry in
 * `requestState.models`. Each choice is written back with `setForm` and returns as a new value on
 * the next render. The selects are locked while an order is being submitted, so what they show
 * can't be changed halfway through.
 */
import { SVNotice, SVSurface, SVSwitchRow } from "../../../../ui";
import { SVCompactSelect } from "../../shared/controls/SVCompactSelect";
import { AI_VIDEO_MOVEMENT_OPTIONS } from "../catalog/builtInCatalog";
import {
  getAspectRatioTitle,
  getRemoteModelAspectRatios,
  getRemoteModelDurations,
  getRemoteModelId,
  getRemoteModelResolutions,
  getRemoteModelTitle,
} from "../catalog/models";
import { isFromPictures } from "../request/payloads";
import { modelsOf, type ModelTool, type VideoForm } from "../request/videoForms";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import type { TOOL_TEXTS } from "./toolTexts";

interface ModelChoicesProps {
  studio: AiVideoStudio;
  tool: ModelTool;
  /**
   * Read only for tools other than "text2video", which has neither a movement select nor a music
   * switch.
   */
  texts: Pick<(typeof TOOL_TEXTS)[ModelTool], "movement" | "music">;
}

/** The model and its options. */
export function ModelChoices({ studio, tool, texts }: ModelChoicesProps) {
  const { requestState, catalog, orders } = studio;
  const form = requestState.forms[tool];
  // The form holds just the model's id; this is the model itself, which the option getters need.
  const model = requestState.models[tool];
  // Bound to this tool and given only the field that changed, so a choice here names no other
  // field and no other tool's form.
  const change = (changed: Partial<VideoForm>) => studio.setForm(tool, changed);
  // Built once because both branches below place it, after the ratio for "text2video" and first
  // for the other tools. Just one branch is rendered, so it appears a single time. A value of 5 is
  // shown as "5 ث", but the form receives the value as listed.
  const duration = (
    <SVCompactSelect
      disabled={orders.submitting}
      label="المدة"
      value={form.duration}
      items={getRemoteModelDurations(model)}
      getValue={(seconds) => seconds}
      getTitle={(seconds) => `${seconds} ث`}
      onChange={(seconds) => change({ duration: seconds })}
    />
  );
  // For "text2video" made from pictures, a notice takes the place of the ratio select, since the
  // picture sets the ratio. Nothing here clears `form.aspectRatio` in that case, so code that
  // reads it has to check `isFromPictures` as well, as the summary in the panel does.
  return (
    <>
      <SVCompactSelect
        disabled={orders.submitting}
        label="النموذج"
        value={form.modelId}
        items={modelsOf(tool, catalog.catalog)}
        getValue={getRemoteModelId}
        getTitle={getRemoteModelTitle}
        onChange={(modelId) => change({ modelId })}
      />
      {tool === "text2video" ? (
        <>
          <SVCompactSelect
            disabled={orders.submitting}
            label="الجودة"
            value={form.resolution}
            items={getRemoteModelResolutions(model)}
            getValue={(resolution) => resolution}
            getTitle={(resolution) => resolution}
            onChange={(resolution) => change({ resolution })}
          />
          {isFromPictures(requestState) ? (
            <SVNotice title="نسبة الحجم" text="سيتم اعتماد نسبة الصورة المختارة تلقائيًا." />
          ) : (
            <SVCompactSelect
              disabled={orders.submitting}
              label="نسبة الحجم"
              value={form.aspectRatio}
              items={getRemoteModelAspectRatios(model)}
              getValue={(ratio) => ratio}
              getTitle={getAspectRatioTitle}
              onChange={(aspectRatio) => change({ aspectRatio })}
            />
          )}
          {duration}
        </>
      ) : (
        <>
          {duration}
          <SVCompactSelect
            disabled={orders.submitting}
            label={texts.movement}
            value={form.movement}
            items={AI_VIDEO_MOVEMENT_OPTIONS}
            onChange={(movement: string) => change({ movement })}
          />
          <SVSurface bordered radius="md">
            <SVSwitchRow
              title="موسيقى خلفية"
              subtitle={texts.music}
              value={form.bgm}
              onValueChange={(bgm) => change({ bgm })}
            />
          </SVSurface>
        </>
      )}
    </>
  );
}
