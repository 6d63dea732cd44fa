import { useState } from "react";
import { useOwnerCapture } from "../../../../frame/useOwnerCapture";
import { getTemplatePreview, templatesIn, type AiVideoTemplate } from "../catalog/templates";
import { cachePreviewVideo } from "../templates/previewCache";

interface Preview {
  template: AiVideoTemplate;
  /** The phone's copy, or the link if there can be none; empty while loading. */
  uri: string;
  /** The received share of the copy, 0 to 1. */
  share?: number | null;
}

/** The state of the template catalogue, its sheet and its preview. */
export function useTemplateBrowser(templates: readonly AiVideoTemplate[], onNoPreview: () => void) {
  const [categoryId, setCategoryId] = useState("all");
  const [selectedTemplate, setSelectedTemplate] = useState<AiVideoTemplate | null>(null);
  const [isSheetVisible, setSheetVisible] = useState(false);
  const [openings, setOpenings] = useState(0);
  const [preview, setPreview] = useState<Preview | null>(null);
  const capture = useOwnerCapture();

  async function openPreview(template: AiVideoTemplate): Promise<void> {
    const address = getTemplatePreview(template);
    if (!address) return onNoPreview();
    const isStillHere = capture();
    const show = (change: Omit<Preview, "template">) => {
      if (isStillHere()) setPreview((open) => (open?.template === template ? { template, ...change } : open));
    };
    setPreview({ template, uri: "" });
    const copy = await cachePreviewVideo(address, (share) => show({ uri: "", share }));
    show({ uri: copy || address });
  }

  return {
    categoryId,
    setCategoryId,
    filteredTemplates: templatesIn(templates, categoryId),
    selectedTemplate,
    isSheetVisible,
    /** How often a template's sheet was opened. Each opening is for another order. */
    openings,
    openSheet(template: AiVideoTemplate) {
      setOpenings((count) => count + 1);
      setSelectedTemplate(template);
      setSheetVisible(true);
    },
    closeSheet: () => setSheetVisible(false),
    preview,
    openPreview,
    closePreview: () => setPreview(null),
  };
}
