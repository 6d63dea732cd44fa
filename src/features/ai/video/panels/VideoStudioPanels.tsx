/*
 * Maps the studio's active tab to the panel below it. The hub has no panel here, and the library
 * shows an order only while one is followed.
 */
import { VideoOrderResult } from "../orders/VideoOrderResult";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { TemplatesPanel } from "../templates/TemplatesPanel";
import { ModelToolPanel } from "./ModelToolPanel";

interface VideoStudioPanelsProps {
  studio: AiVideoStudio;
  onFieldFocus: () => void;
}

/** The panel of the open tool, or in the library, the order that is followed. */
export function VideoStudioPanels({ studio, onFieldFocus }: VideoStudioPanelsProps) {
  const { activeTab, orders } = studio;
  if (activeTab === "hub") return null;
  if (activeTab === "templates") return <TemplatesPanel studio={studio} />;
  if (activeTab === "library") {
    const { activeOrder } = orders;
    return activeOrder ? <VideoOrderResult order={activeOrder} orders={orders} /> : null;
  }
  // The returns above have ruled out the hub, the templates and the library, so activeTab is a
  // tool with a model here.
  return <ModelToolPanel studio={studio} tool={activeTab} onFieldFocus={onFieldFocus} />;
}
