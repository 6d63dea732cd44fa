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
  texts: Pick<(typeof TOOL_TEXTS)[ModelTool], "movement" | "music">;
}

/** The model and its options. */
export function ModelChoices({ studio, tool, texts }: ModelChoicesProps) {
  const { isDarkMode, requestState, catalog, orders } = studio;
  const form = requestState.forms[tool];
  const model = requestState.models[tool];
  const change = (changed: Partial<VideoForm>) => studio.setForm(tool, changed);
  const look = { isDarkMode, disabled: orders.submitting };
  const duration = (
    <SVCompactSelect
      {...look}
      label="المدة"
      value={form.duration}
      items={getRemoteModelDurations(model)}
      getValue={(seconds) => seconds}
      getTitle={(seconds) => `${seconds} ث`}
      onChange={(seconds) => change({ duration: seconds })}
    />
  );
  return (
    <>
      <SVCompactSelect
        {...look}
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
            {...look}
            label="الجودة"
            value={form.resolution}
            items={getRemoteModelResolutions(model)}
            getValue={(resolution) => resolution}
            getTitle={(resolution) => resolution}
            onChange={(resolution) => change({ resolution })}
          />
          {isFromPictures(requestState) ? (
            <SVNotice
              isDarkMode={isDarkMode}
              title="نسبة الحجم"
              text="سيتم اعتماد نسبة الصورة المختارة تلقائيًا."
            />
          ) : (
            <SVCompactSelect
              {...look}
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
            {...look}
            label={texts.movement}
            value={form.movement}
            items={AI_VIDEO_MOVEMENT_OPTIONS}
            onChange={(movement: string) => change({ movement })}
          />
          <SVSurface isDarkMode={isDarkMode} bordered radius="md">
            <SVSwitchRow
              isDarkMode={isDarkMode}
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
