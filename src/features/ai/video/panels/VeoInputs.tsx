/*
 * Shows the input mode select for the text2video form and, if the mode needs pictures, the list to
 * pick them.
 */
import { SVCompactSelect } from "../../shared/controls/SVCompactSelect";
import { VEO3_INPUT_MODES } from "../catalog/tools";
import { veoInputMode, withInputMode } from "../request/videoForms";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { ImageList } from "./ImageList";

/** The choice between a text alone and a text with pictures. */
export function VeoInputs({ studio }: { studio: AiVideoStudio }) {
  const { requestState, setForm, orders } = studio;
  const form = requestState.forms.text2video;
  // This is 0 for text alone, which hides the list. It serves as both min and max, so "start_end"
  // asks for exactly 2 pictures and "single" for 1.
  const { requiredImages } = veoInputMode(form);
  return (
    <>
      <SVCompactSelect
        label="طريقة الإنشاء"
        value={form.inputMode}
        items={VEO3_INPUT_MODES}
        onChange={(inputMode) => setForm("text2video", withInputMode(form, inputMode))}
        disabled={orders.submitting}
      />
      {requiredImages ? (
        <ImageList studio={studio} tool="text2video" min={requiredImages} max={requiredImages} />
      ) : null}
    </>
  );
}
