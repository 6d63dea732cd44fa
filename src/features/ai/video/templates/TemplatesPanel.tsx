/*
 * Shows the template catalogue as a header, a row of category chips and the templates of the
 * chosen category. The chips write the category into the studio's templates state, and the list
 * reads the filtered templates from that same state, so this code neither filters nor holds state
 * itself.
 */
import { SVChoiceChips, SVEmptyState } from "../../../../ui";
import { CatalogNotice } from "../catalog/CatalogNotice";
import { getTemplateId } from "../catalog/templates";
import { PanelHeader } from "../panels/PanelHeader";
import type { AiVideoStudio } from "../studio/useAiVideoStudio";
import { TemplateCard } from "./TemplateCard";

/** The catalogue of ready-made videos. */
export function TemplatesPanel({ studio }: { studio: AiVideoStudio }) {
  const { catalog, templates } = studio;
  return (
    <>
      <PanelHeader
        title="كتالوج القوالب"
        subtitle="اضغط على صورة القالب لمعاينة الفيديو."
        onOperations={() => studio.setActiveTab("library")}
      />
      <SVChoiceChips
        label="التصنيف"
        layout="page"
        choices={catalog.catalog.categories.map(({ id, title }) => ({ value: id, label: title }))}
        selected={templates.categoryId}
        onSelect={templates.setCategoryId}
      />
      <Templates studio={studio} />
    </>
  );
}

function Templates({ studio }: { studio: AiVideoStudio }) {
  const { catalog, templates } = studio;
  // Loading and failure are checked before emptiness. Otherwise a catalogue that has not arrived
  // could be reported as a category without templates.
  if (catalog.loading || catalog.error) {
    return <CatalogNotice catalog={catalog} loadingText="جاري تحميل القوالب..." />;
  }
  if (!templates.filteredTemplates.length) {
    return <SVEmptyState icon="albums-outline" title="لا توجد قوالب في هذا التصنيف." />;
  }
  // A template without an id uses its position as the key.
  return templates.filteredTemplates.map((template, index) => (
    <TemplateCard
      key={getTemplateId(template) || index}
      template={template}
      onPreview={() => void templates.openPreview(template)}
      onUse={() => templates.openSheet(template)}
    />
  ));
}
