/*
 * Lays out the music studio as two tabs, one for creating and one for the library, over a single
 * state object from one hook. Picking a track in the library selects it as the source and hands
 * the result to the creation flow. The processing and video export dialogs sit outside the tabbed
 * form, so they stay mounted when the tab changes.
 */
import { StyleSheet, View } from "react-native";
import type { ScreenProps } from "../../frame/navigation";
import { SV_SPACE, SVAiStudioHeader, SVKeyboardForm, SVPage, SVRefreshControl } from "../../ui";
import { StudioNotice } from "../ai/shared/controls/StudioNotice";
import { SVAiWorkspaceTabs } from "../ai/shared/controls/SVAiWorkspaceTabs";
import { useStudioBack } from "../ai/shared/useStudioBack";
import { LyricVideoExportModal } from "../lyrics/video";
import { AI_MUSIC_COVER_FEATURE } from "./catalog/musicChoices";
import { CreateTab, isOrderedByHand } from "./CreateTab";
import { trackUse } from "./library/libraryOrders";
import { MusicStudioLibrary } from "./library/MusicStudioLibrary";
import { MusicPriceBar } from "./orders/MusicPriceBar";
import { MusicProcessingModal } from "./processing/MusicProcessingModal";
import { useMusicStudio } from "./useMusicStudio";

/** Makes covers of recordings, composes songs, and processes finished tracks. */
export function AiMusicCoverScreen({ navigation }: ScreenProps) {
  const studio = useMusicStudio(navigation);
  const { tab, setTab, orders, media, processing, lyricVideo, createFrom } = studio;
  // Locks the library while either the studio or its assistant works. The price bar has its own
  // condition, which leaves the assistant out and adds composing.
  const isBusy = studio.isBusy || studio.isAssistantBusy;
  const { data, form, source } = orders;
  // Entries without an order id are dropped here, once, so the count on the tabs and the list in
  // the library agree.
  const history = data.history.filter(({ orderId }) => orderId);

  // Going back from the library leads to the create tab first. On the create tab nothing is
  // changed here, and false is returned.
  useStudioBack(navigation, () => {
    if (tab === "create") return false;
    setTab("create");
    return true;
  });

  // The form's key joins the tab and the opening counter, so a change of either remounts the form
  // and discards its scroll position and the local state of everything inside it. State that must
  // survive this belongs in the studio hook. The price bar is outside the form too, so it doesn't
  // scroll with the content.
  return (
    <SVPage safeTop={false} safeBottom>
      <SVAiStudioHeader title={AI_MUSIC_COVER_FEATURE.title} onBack={navigation.goBack} />
      <View style={styles.tabs}>
        <SVAiWorkspaceTabs value={tab} onChange={setTab} count={history.length} />
      </View>
      <SVKeyboardForm
        // After an order from the library's end, the list is shown from its top, where the new order is.
        key={`${tab} ${studio.libraryOpenings}`}
        contentContainerStyle={styles.content}
        refreshControl={<SVRefreshControl refreshing={studio.isRefreshing} onRefresh={studio.refresh} />}
      >
        {(onFieldFocus) =>
          tab === "create" ? (
            <CreateTab navigation={navigation} studio={studio} onFieldFocus={onFieldFocus} />
          ) : (
            <MusicStudioLibrary
              history={history}
              loading={data.historyLoading}
              error={data.historyError}
              onReload={() => void data.loadHistory()}
              orders={orders}
              media={media}
              lyricVideo={lyricVideo}
              catalog={data.catalog}
              disabled={isBusy}
              onCover={(order, track) => createFrom(source.selectGenerated(order, track), "cover")}
              onUseTrack={(order, track) =>
                createFrom(
                  source.selectOwnedTrack(order, track),
                  trackUse(track, form.values.studioOperation) ?? "cover",
                )
              }
              onOriginal={(order) => createFrom(source.selectOriginalUpload(order), "cover")}
              onProcess={processing.open}
              onDownload={studio.download}
            />
          )
        }
      </SVKeyboardForm>
      <StudioNotice text={orders.notice} />
      {tab === "create" ? (
        <StudioNotice text={data.catalogError} tone="warning" onRetry={() => void data.loadCatalog()} />
      ) : null}
      {tab === "create" && isOrderedByHand(form.values) ? (
        <MusicPriceBar
          orders={orders}
          improvement={studio.assistant.improvement}
          disabled={studio.isBusy || studio.isComposing}
        />
      ) : null}
      <MusicProcessingModal
        controller={processing}
        catalog={data.catalog}
        downloadStates={media.downloadStates}
        onDownload={studio.download}
        onCancelDownload={media.cancelDownload}
      />
      <LyricVideoExportModal controller={lyricVideo} />
    </SVPage>
  );
}

/**
 * The tabs and the scrolling content are separate containers, so both need the same side padding
 * to line up.
 */
const styles = StyleSheet.create({
  tabs: { paddingHorizontal: SV_SPACE.page },
  content: {
    gap: SV_SPACE[5],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[8],
  },
});
