/*
 * Holds the image studio together: one order form, one generation state and two tabs that show
 * them. The create tab edits `form`, whose input feeds `useAiImageGeneration`; when that reports a
 * result, the screen switches to the library by itself. Reusing a picture goes the other way, from
 * the library back into the form. Notices, library errors and the preview sit outside the tabs, so
 * they don't depend on which tab is mounted. The whole screen belongs to one account scope and
 * resets when that changes.
 */
import { useEffect, useRef, useState } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import type { ScreenProps } from "../../../frame/navigation";
import { withRefusal } from "../../../services/replies";
import { SV_SPACE, SVAiStudioHeader, SVKeyboardForm, SVPage, useScrollToEnd } from "../../../ui";
import { StudioNotice } from "../shared/controls/StudioNotice";
import { SVAiWorkspaceTabs, type AiWorkspaceTab } from "../shared/controls/SVAiWorkspaceTabs";
import { libraryStatus } from "../shared/library/serverLists";
import { useStudioBack } from "../shared/useStudioBack";
import { CreateTab } from "./CreateTab";
import { ImagePreview } from "./ImagePreview";
import { ImageStudioLibrary } from "./library/ImageStudioLibrary";
import type { AiImageResultRecord } from "./orders/imageRecords";
import { UNCONFIRMED } from "./orders/placePicture";
import { useAiImageGeneration } from "./orders/useAiImageGeneration";
import { useImageInput } from "./request/useImageInput";
import { useImageResults } from "./useImageResults";

export function AiImageStudioScreen({ navigation }: ScreenProps) {
  const [tab, setTab] = useState<AiWorkspaceTab>("create");
  // Keeps the record as it was when tapped. The preview looks up the same id in `results` at each
  // render and falls back to this copy if the id is no longer listed.
  const [preview, setPreview] = useState<AiImageResultRecord | null>(null);
  const form = useImageInput();
  const [hasNewResult, setHasNewResult] = useState(false);
  // The callback sets the tab directly instead of calling `openTab`, which would clear
  // `hasNewResult` again and start another refresh.
  const generation = useAiImageGeneration(form.input, () => {
    setHasNewResult(true);
    setTab("library");
  });
  const { orders, results, notice, library, leaveLibrary } = generation;
  // The reused picture replaces the pictures already in the form, while the prompt stays as it
  // was.
  const { saving, save, share, reuse } = useImageResults(generation, (picture) => {
    form.setImages([picture]);
    setTab("create");
  });
  // Joins three independent kinds of work: a request of the generation, saving a result and
  // preparing picked pictures. In the last two `generation.busy` can still be empty, so it can't
  // replace this flag.
  const busy = generation.busy !== "" || saving || form.isPreparing;
  // The notice disappears by itself, but the agent must be able to see later why the order can't be placed again.
  const unconfirmed = tab === "create" && !busy && generation.isUnconfirmed ? generation.pendingInput : null;

  // Runs when the agent picks a tab. Any choice ends the "new result" state, so the first row is
  // no longer announced as just arrived.
  function openTab(chosen: AiWorkspaceTab): void {
    if (chosen === "library") generation.bringUpToDate();
    setHasNewResult(false);
    setTab(chosen);
  }
  // `leaveLibrary` is returned as the effect's cleanup, not called here. React therefore runs it
  // however the library is left: by a tab, the back step, reuse, an account change or unmounting.
  useEffect(() => (tab === "library" ? leaveLibrary : undefined), [tab, leaveLibrary]);

  const scrollView = useRef<ScrollView>(null);
  // The value is false in the library, so a quote can only cause scrolling where its price card is
  // shown.
  useScrollToEnd(scrollView, tab === "create" && generation.quote);

  // Back in the library returns to the create tab first; on the create tab the handler declines
  // with false.
  useStudioBack(navigation, () => {
    if (tab === "create") return false;
    setTab("create");
    return true;
  });

  // Another account must not see what was entered or opened.
  const [owner, setOwner] = useState(library.scope);
  // State is set during rendering on purpose: React renders again before it shows the children, so
  // the previous account's content doesn't appear for a frame, as it would with an effect.
  // `setOwner` must stay inside this condition, as it makes the next comparison equal and ends the
  // repetition.
  if (owner !== library.scope) {
    setOwner(library.scope);
    setTab("create");
    setPreview(null);
    form.clear();
  }

  return (
    <SVPage safeTop={false} safeBottom>
      <SVAiStudioHeader title="استوديو الصور" onBack={navigation.goBack} />
      <View style={styles.tabs}>
        <SVAiWorkspaceTabs value={tab} onChange={openTab} count={orders.length} />
      </View>
      <SVKeyboardForm key={tab} scrollRef={scrollView} contentContainerStyle={styles.content}>
        {(onFieldFocus) =>
          tab === "create" ? (
            <CreateTab form={form} generation={generation} busy={busy} onFieldFocus={onFieldFocus} />
          ) : (
            <ImageStudioLibrary
              library={library}
              status={libraryStatus(library, generation.listing, generation.bringUpToDate)}
              orders={orders}
              images={results}
              sentIds={generation.sentIds}
              hasNewResult={hasNewResult}
              busy={busy}
              onCheck={(order) => void generation.checkLastOrder(order)}
              onRestore={() => void generation.restoreHistory()}
              onPreview={setPreview}
              onSave={save}
              onShare={share}
              onReuse={reuse}
            />
          )
        }
      </SVKeyboardForm>
      <StudioNotice
        tone={unconfirmed ? "warning" : "info"}
        text={notice || (unconfirmed ? withRefusal(unconfirmed.refusal, UNCONFIRMED) : "")}
      />
      <StudioNotice
        tone="danger"
        // The library tab shows the error itself.
        text={tab === "create" ? library.error : ""}
        onRetry={() => void library.reload()}
      />
      <ImagePreview
        // The picture's copy on the phone may arrive while the preview is open.
        image={preview && (results.find(({ id }) => id === preview.id) ?? preview)}
        saving={saving}
        notice={notice}
        onSave={save}
        onShare={share}
        onClose={() => setPreview(null)}
      />
    </SVPage>
  );
}

const styles = StyleSheet.create({
  tabs: { paddingHorizontal: SV_SPACE.page },
  content: {
    gap: SV_SPACE[3],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[8],
  },
});
