import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../frame/AppContext";
import type { ScreenProps } from "../../frame/navigation";
import { SV_SPACE, SVAiStudioHeader, SVKeyboardForm, SVPage } from "../../ui";
import { StudioNotice } from "../ai/shared/controls/StudioNotice";
import { SVAiWorkspaceTabs, type AiWorkspaceTab } from "../ai/shared/controls/SVAiWorkspaceTabs";
import { useStudioBack } from "../ai/shared/useStudioBack";
import { LyricVideoExportModal, useLyricVideoExport } from "../lyrics/video";
import { AI_MUSIC_COVER_FEATURE } from "./catalog/musicChoices";
import { CreateTab, isOrderedByHand } from "./CreateTab";
import { invalidateMusicDiscovery } from "./discovery/musicDiscovery";
import type { StudioOperation } from "./form/musicForm";
import { trackKey } from "./library/libraryOrders";
import { MusicStudioLibrary } from "./library/MusicStudioLibrary";
import { MusicPriceBar } from "./orders/MusicPriceBar";
import { useMusicStudioOrders } from "./orders/useMusicStudioOrders";
import { useAiMusicTrackMedia } from "./playback/useAiMusicTrackMedia";
import { useMusicPoints } from "./points/useMusicPoints";
import { safeCoverFileName } from "./replies/formats";
import type { MusicTrack } from "./replies/musicTracks";

/** Makes covers of recordings and new songs, and whatever can be made of those. */
export function AiMusicCoverScreen({ navigation }: Pick<ScreenProps, "navigation">) {
  const { isDarkMode, syncUserInfo } = useApp();
  const [tab, setTab] = useState<AiWorkspaceTab>("create");
  const showLibrary = () => setTab("library");

  const orders = useMusicStudioOrders({ isLibraryShown: tab === "library", showLibrary });
  const { accountScope, discoveryScope, data, form, source, showNotice } = orders;
  const { catalog } = data;
  const history = data.history.filter(({ orderId }) => orderId);

  /** For what is paid beside the studio's own orders. */
  function onWalletChanged(): void {
    invalidateMusicDiscovery(discoveryScope, "points");
    void syncUserInfo(true);
  }

  const points = useMusicPoints({
    scope: accountScope,
    discoveryScope,
    onComplete: () => syncUserInfo(true),
  });
  const [isComposing, setComposing] = useState(false);
  const media = useAiMusicTrackMedia();
  const lyricVideo = useLyricVideoExport({ scope: accountScope, onNotice: showNotice });
  const isBusy = source.picking || orders.creating;

  // What was open belongs to the account that is signed in.
  const [owner, setOwner] = useState(accountScope);
  if (owner !== accountScope) {
    setOwner(accountScope);
    setTab("create");
  }

  useStudioBack(navigation, () => {
    if (tab === "create") return false;
    setTab("create");
    return true;
  });

  /** Goes on with a source out of the library, unless it was refused. */
  function createFrom(isTaken: boolean, operation: StudioOperation): void {
    if (!isTaken) return;
    form.actions.changeStudioOperation(operation);
    setTab("create");
  }

  const download = (track: MusicTrack, index: number, orderId: string): void =>
    void media.downloadTrack({
      key: trackKey(orderId, track, index),
      url: track.downloadUrl || track.url,
      fileName: safeCoverFileName(track, index),
    });

  return (
    <SVPage isDarkMode={isDarkMode} safeTop={false} safeBottom>
      <SVAiStudioHeader
        isDarkMode={isDarkMode}
        title={AI_MUSIC_COVER_FEATURE.title}
        onBack={navigation.goBack}
      />
      <View style={styles.tabs}>
        <SVAiWorkspaceTabs isDarkMode={isDarkMode} value={tab} onChange={setTab} count={history.length} />
      </View>
      <SVKeyboardForm key={tab} contentContainerStyle={styles.content}>
        {(onFieldFocus) =>
          tab === "create" ? (
            <CreateTab
              isDarkMode={isDarkMode}
              navigation={navigation}
              points={points}
              orders={orders}
              busy={isBusy}
              isComposing={isComposing}
              onComposing={setComposing}
              onWalletChanged={onWalletChanged}
              onLibrary={showLibrary}
              onFieldFocus={onFieldFocus}
            />
          ) : (
            <MusicStudioLibrary
              isDarkMode={isDarkMode}
              history={history}
              loading={data.historyLoading}
              orders={orders}
              media={media}
              lyricVideo={lyricVideo}
              catalog={catalog}
              disabled={isBusy}
              onUseTrack={(order, track, use) => createFrom(source.selectOwnedTrack(order, track), use)}
              onOriginal={(order) => createFrom(source.selectOriginalUpload(order), "cover")}
              onDownload={download}
            />
          )
        }
      </SVKeyboardForm>
      <StudioNotice isDarkMode={isDarkMode} text={orders.notice} />
      {tab === "create" && isOrderedByHand(form.values) ? (
        <MusicPriceBar isDarkMode={isDarkMode} orders={orders} disabled={isBusy || isComposing} />
      ) : null}
      <LyricVideoExportModal isDarkMode={isDarkMode} controller={lyricVideo} />
    </SVPage>
  );
}

const styles = StyleSheet.create({
  tabs: { paddingHorizontal: SV_SPACE.page },
  content: {
    gap: SV_SPACE[5],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: SV_SPACE[8],
  },
});
