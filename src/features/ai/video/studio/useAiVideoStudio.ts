/*
 * Joins the catalogue, saved references, followed order, template browser and entered forms into
 * the one object that the studio's views work with. Input goes into the entered forms; each render
 * derives the request state from them and the catalogue, and views and orders use that derived
 * state. Picking, saving and ordering outlast the render that started them, so each checks before
 * it acts that the account, the sheet's opening or the shown order is still the same.
 */
import { useEffect, useRef, useState } from "react";
import { useApp } from "../../../../frame/AppContext";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../../frame/useOwnerCapture";
import { toNumber } from "../../../../lib/numbers";
import { usePicturePick } from "../../shared/usePicturePick";
import { hasMusicAtFirst, type AiVideoTemplate } from "../catalog/templates";
import type { VideoToolId } from "../catalog/tools";
import { useAiVideoCatalog } from "../catalog/useAiVideoCatalog";
import { useAiVideoActiveOrder } from "../orders/useAiVideoActiveOrder";
import { isOrderedHere } from "../orders/videoRecords";
import { useAiVideoReferenceLibrary } from "../references/useAiVideoReferenceLibrary";
import { describeVideo } from "../request/payloads";
import { readRequestState } from "../request/requestState";
import { FIRST_FORMS, withEarlierForms, withoutContent, type VideoForm } from "../request/videoForms";
import { withPictures } from "./pictures";
import { useTemplateBrowser } from "./useTemplateBrowser";

export type StudioTab = "hub" | "library" | VideoToolId;
/**
 * Taken from the hook's result, so a member added there reaches the views without a second
 * declaration.
 */
export type AiVideoStudio = ReturnType<typeof useAiVideoStudio>;

/** The state and actions of the video studio. */
export function useAiVideoStudio() {
  const { userInfo } = useApp();
  const catalog = useAiVideoCatalog();
  const references = useAiVideoReferenceLibrary();
  const orders = useAiVideoActiveOrder();
  const { scope, activeOrder, isOverdue, showToast, setLibraryShown, stopWaiting } = orders;
  const [activeTab, setActiveTab] = useState<StudioTab>("hub");
  const [entered, setEntered] = useState(FIRST_FORMS);
  const [referenceName, setReferenceName] = useState("");
  const [isSavingReference, saveAlone] = useOneAtATime();
  const capture = useOwnerCapture();
  const { isPreparing, pickPictures } = usePicturePick({
    scope,
    form: "video",
    entered,
    bringBack: (earlier) => setEntered((forms) => withEarlierForms(forms, earlier)),
  });
  const templates = useTemplateBrowser(catalog.catalog.templates, () =>
    showToast("المعاينة غير متاحة لهذا القالب حاليًا.", "warning"),
  );

  // Another account must not see what was entered or opened.
  const [owner, setOwner] = useState(scope);
  // Setting state during the render makes React render again before it shows anything, so the
  // former account's input never appears under the new one. The condition is false in that next
  // render, which ends the loop.
  if (owner !== scope) {
    setOwner(scope);
    setActiveTab("hub");
    setEntered(withoutContent);
    setReferenceName("");
    templates.closeSheet();
    templates.closePreview();
  }

  const { selectedTemplate, isSheetVisible, openings } = templates;
  const { selectedReference } = references;
  // An overdue order is passed on as null as well, so it no longer holds back the next one. Views
  // that need the order itself read it from orders.
  const requestState = readRequestState(catalog.catalog, entered, {
    selectedTemplate,
    selectedReference,
    // An order of another phone doesn't block new ones here.
    activeOrder: activeOrder && isOrderedHere(activeOrder) && !isOverdue ? activeOrder : null,
  });

  /** Identifies the order that the agent sees. Any change makes it another order. */
  const orderAsShown = (tool: VideoToolId) =>
    JSON.stringify([activeTab, isSheetVisible, describeVideo(tool, requestState)]);
  // Callbacks that finish later still see the values of their own render. Through this ref they
  // can compare those with what is on screen now.
  const latest = useRef({ orderAsShown, openings });
  // Without a dependency list this runs after each committed render, so the ref doesn't fall
  // behind.
  useEffect(() => {
    latest.current = { orderAsShown, openings };
  });

  useEffect(() => setLibraryShown(activeTab === "library"), [setLibraryShown, activeTab]);
  // The effect only returns its cleanup. So stopWaiting isn't called at first, but when the sheet
  // opens or closes, when something entered changes, and when the studio unmounts.
  useEffect(() => stopWaiting, [stopWaiting, isSheetVisible, entered]);

  // Builds on the forms as they are at the update, not on those of this render, so two changes in
  // a row are both kept.
  const setForm = (tool: VideoToolId, change: Partial<VideoForm>) =>
    setEntered((forms) => ({ ...forms, [tool]: { ...forms[tool], ...change } }));

  return {
    balance: toNumber(userInfo?.balance),
    catalog,
    orders,
    references,
    templates: {
      ...templates,
      openSheet(template: AiVideoTemplate) {
        // Each opening starts without pictures and with the template's own music setting, even if
        // the same template is opened again.
        setForm("templates", { images: [], bgm: hasMusicAtFirst(template) });
        templates.openSheet(template);
      },
    },
    activeTab,
    setActiveTab(tab: StudioTab) {
      // Nothing waits for this, so the tab changes at once. The hub doesn't ask for an update.
      if (tab !== "hub") void orders.bringUpToDate(tab === "library");
      setActiveTab(tab);
    },
    requestState,
    setForm,

    /** Picked pictures are being prepared. */
    isPreparing,
    /** Picks several pictures at once, or one for the slot. */
    async pickImages(tool: VideoToolId, max: number, slot?: number): Promise<void> {
      try {
        const picked = await pickPictures(slot === undefined ? max : 1);
        // Preparing them takes some seconds. By then, the sheet may be open for another customer.
        const isForAnother = tool === "templates" && latest.current.openings !== openings;
        // The opening known when the pick began is compared with the current one: begun in opening
        // 1 and finished in opening 2, the pictures are dropped. Other tools have no openings, so
        // their pictures are kept. An empty pick must stop here too, since without a slot it would
        // replace the held pictures with none.
        if (!picked.length || isForAnother) return;
        setEntered((forms) => {
          const images = withPictures(forms[tool].images, picked, max, slot);
          return { ...forms, [tool]: { ...forms[tool], images } };
        });
      } catch (error) {
        showToast(error, "error", "تعذر فتح معرض الصور. تأكد من تحديث التطبيق.");
      }
    },
    removeImage: (tool: VideoToolId, index: number) =>
      setForm(tool, { images: entered[tool].images.filter((_, other) => other !== index) }),

    referenceName,
    setReferenceName,
    isSavingReference,
    addReferenceToLibrary: (): Promise<void> =>
      saveAlone(async () => {
        // Must be taken before the upload is awaited; afterwards it would describe whichever
        // account is there by then.
        const isStillHere = capture();
        try {
          await references.addReference(referenceName, entered.reference.images);
          // After a change of account, the name and pictures in the form are the next user's and
          // must not be cleared. If saving fails, both stay for another try.
          if (!isStillHere()) return;
          setReferenceName("");
          setForm("reference", { images: [] });
          showToast("تم حفظ المرجع ويمكنك استخدامه الآن.", "success");
        } catch (error) {
          showToast(error, "error", "تعذر حفظ صور المرجع.");
        }
      }),
    async deleteReferenceFromLibrary(id: string): Promise<void> {
      // The failure is handled here, so the returned promise resolves either way and callers
      // needn't catch it.
      await references.deleteReference(id).catch((error) => showToast(error, "error", "تعذر حذف المرجع."));
    },

    submitOrder(tool: VideoToolId): void {
      // Fixed at the press. If the tab, the sheet or the described video differs when isStillMeant
      // is asked, the answer is no.
      const ordered = orderAsShown(tool);
      void orders.submitOrder({
        tool,
        state: requestState,
        isStillMeant: () => latest.current.orderAsShown(tool) === ordered,
        onSent() {
          templates.closeSheet();
          setActiveTab("library");
        },
        onRefused: () => void catalog.refreshCatalog(),
      });
    },
  };
}
