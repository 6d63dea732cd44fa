/*
 * Puts together the whole order form for one model tool, from the header down to the order button.
 * The tool decides which picture inputs are placed, which texts are used and which rows
 * `summaryOf` gives the summary card. All parts share the same `studio`, so a change made in one
 * of them reaches the price and the summary through `requestState`. The order button gets the
 * active order only if its `mode` is this tool; an order of another tool is passed as null.
 */
import { SVText } from "../../../../ui";
import { CatalogNotice } from "../catalog/CatalogNotice";
import { getAspectRatioTitle, getRemoteModelTitle } from "../catalog/models";
import { isFromPictures } from "../request/payloads";
import { veoInputMode, type ModelTool } from "../request/videoForms";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { ImageList } from "./ImageList";
import { ModelChoices } from "./ModelChoices";
import { OrderAction } from "./OrderAction";
import { PanelHeader } from "./PanelHeader";
import { PromptField } from "./PromptField";
import { ReferenceInputs } from "./ReferenceInputs";
import { SummaryCard } from "./SummaryCard";
import { FROM_PICTURES_TEXTS, TOOL_TEXTS } from "./toolTexts";
import { VeoInputs } from "./VeoInputs";

interface ModelToolPanelProps {
  studio: AiVideoStudio;
  tool: ModelTool;
  onFieldFocus: () => void;
}

/** The order form: pictures, model, description, price and button. */
export function ModelToolPanel({ studio, tool, onFieldFocus }: ModelToolPanelProps) {
  const { requestState, orders } = studio;
  // `isFromPictures` isn't told which tool is open, so the tool is checked first; without that,
  // the texts for pictures could appear on another tool's form.
  const isVeoFromPictures = tool === "text2video" && isFromPictures(requestState);
  // The later spread wins, so the texts for pictures replace those of the tool where both have a
  // key. Spreading `false` adds nothing.
  const texts = { ...TOOL_TEXTS[tool], ...(isVeoFromPictures && FROM_PICTURES_TEXTS) };
  // A tool without a subtitle of its own takes the one of the current input mode, which is always
  // read from the "text2video" form.
  const subtitle = texts.subtitle || veoInputMode(requestState.forms.text2video).subtitle;
  // "img2video" takes exactly one picture and "startend" exactly two. As `min` equals `max` for
  // both, `ImageList` shows a fixed number of tiles, and its button for several pictures appears
  // only for "startend".
  return (
    <>
      <PanelHeader
        title={texts.title}
        subtitle={subtitle}
        onOperations={() => studio.setActiveTab("library")}
      />
      <CatalogNotice catalog={studio.catalog} loadingText="جارٍ تحميل الأسعار…" />
      {tool === "text2video" ? <VeoInputs studio={studio} /> : null}
      {tool === "img2video" ? <ImageList studio={studio} tool={tool} min={1} max={1} /> : null}
      {tool === "startend" ? (
        <>
          <ImageList studio={studio} tool={tool} min={2} max={2} />
          <SVText color="textMuted">
            الصورة الأولى هي البداية، والثانية هي النهاية. يجب أن تكون النسب متقاربة قدر الإمكان.
          </SVText>
        </>
      ) : null}
      {tool === "reference" ? <ReferenceInputs studio={studio} onFieldFocus={onFieldFocus} /> : null}
      <ModelChoices studio={studio} tool={tool} texts={texts} />
      <PromptField
        label={texts.prompt}
        placeholder={texts.placeholder}
        value={requestState.forms[tool].prompt}
        onChange={(prompt) => studio.setForm(tool, { prompt })}
        onFocus={onFieldFocus}
      />
      <SummaryCard
        title={texts.summary}
        rows={summaryOf(studio, tool)}
        price={requestState.prices[tool]}
        balance={studio.balance}
      />
      <OrderAction
        studio={studio}
        tool={tool}
        order={orders.activeOrder?.mode === tool ? orders.activeOrder : null}
        title={texts.button}
      />
    </>
  );
}

/**
 * The rows of the summary card, as pairs of label and value in the order shown. They are worked
 * out from the current state on each render, so they follow the form.
 */
function summaryOf({ requestState }: AiVideoStudio, tool: ModelTool): [label: string, value: string][] {
  const { forms, models, selectedReference } = requestState;
  const { duration, resolution, aspectRatio } = forms[tool];
  const model: [string, string] = ["النموذج", getRemoteModelTitle(models[tool])];
  const length: [string, string] = ["المدة", `${duration} ث`];
  // There is no default case: under strict null checks, a tool added to `ModelTool` without a case
  // here is a compile error and not an empty summary.
  switch (tool) {
    case "text2video":
      // With pictures, the size row says that the picture decides, because the ratio in the form
      // isn't what the user sees offered.
      return [
        ["طريقة الإنشاء", veoInputMode(forms.text2video).title],
        model,
        ["الجودة", resolution],
        ["الحجم", isFromPictures(requestState) ? "حسب الصورة" : getAspectRatioTitle(aspectRatio)],
        length,
      ];
    case "img2video":
      return [model, length];
    case "startend":
      // A fixed text, not a count: it tells what the order needs, so it reads the same before the
      // two pictures are chosen.
      return [model, length, ["الصور", "صورتان"]];
    case "reference":
      // Before a reference is selected, the first row says so and the last shows 0 pictures; a
      // reference with three pictures gives "3 صورة".
      return [
        ["المرجع", selectedReference?.name ?? "لم يتم الاختيار"],
        model,
        length,
        ["الصور", `${selectedReference?.images.length ?? 0} صورة`],
      ];
  }
}
