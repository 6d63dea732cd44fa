import { useState } from "react";
import { useOwnerCapture } from "../../../../frame/useOwnerCapture";
import { getTemplatePreview, templatesIn, type AiVideoTemplate } from "../catalog/templates";
import { cachePreviewVideo } from "../templates/previewCache";

interface Preview {
  template: AiVideoTemplate;
  /** The link at first, the phone's own copy as soon as there is one. */
  uri: string;
}

/** What is open in the catalogue of ready-made videos. */
export function useTemplateBrowser(templates: readonly AiVideoTemplate[], onNoPreview: () => void) {
  const [categoryId, setCategoryId] = useState("all");
  const [selectedTemplate, setSelectedTemplate] = useState<AiVideoTemplate | null>(null);
  const [isSheetVisible, setSheetVisible] = useState(false);
  const [preview, setPreview] = useState<Preview | null>(null);
  const capture = useOwnerCapture();

  async function openPreview(template: AiVideoTemplate): Promise<void> {
    const address = getTemplatePreview(template);
    if (!address) return onNoPreview();
    const isStillHere = capture();
    setPreview({ template, uri: address });
    const copy = await cachePreviewVideo(address);
    if (!copy || !isStillHere()) return;
    setPreview((open) => (open?.template === template ? { template, uri: copy } : open));
  }

  return {
    categoryId,
    setCategoryId,
    filteredTemplates: templatesIn(templates, categoryId),
    selectedTemplate,
    isSheetVisible,
    openSheet(template: AiVideoTemplate) {
      setSelectedTemplate(template);
      setSheetVisible(true);
    },
    closeSheet: () => setSheetVisible(false),
    preview,
    openPreview,
    closePreview: () => setPreview(null),
  };
}
