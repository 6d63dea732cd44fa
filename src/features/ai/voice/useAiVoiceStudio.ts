/*
 * Joins the advert store, the saved library, the orders being sent, playback and transfers into
 * the one object that the sheet and its cards use. The store holds the script, the fresh advert
 * and the selected id. The list of results and the shown file are worked out from these and the
 * library at each render.
 */
import { useEffect, useEffectEvent } from "react";
import { useOrdersUnderWay } from "../../../frame/ordersUnderWay";
import { useOwnedStore } from "../../../frame/ownedStore";
import type { AiResultRecord } from "../shared/library/aiResultRepository";
import { useAiResultLibrary } from "../shared/library/useAiResultLibrary";
import { useAiAudioPlayback } from "../shared/playback/useAiAudioPlayback";
import { useAiMediaTransfer } from "../shared/playback/useAiMediaTransfer";
import { ADVERT_SERVICE, type AiVoiceAdRecord } from "./advertOrder";
import { createVoiceAdverts, namedNotices } from "./voiceAdverts";
import { countVoiceChars, isScriptValid } from "./voiceRules";

interface VoiceStudioOptions {
  visible: boolean;
  onGenerated?: (advert: AiVoiceAdRecord) => void;
}

/**
 * An entry stored before payment has no file yet, so this keeps it out of the results.
 */
const isFinished = (item: AiResultRecord): item is AiVoiceAdRecord => Boolean(item.localUri);

/** The state and actions of the sheet for spoken adverts. */
export function useAiVoiceStudio({ visible, onGenerated }: VoiceStudioOptions) {
  const library = useAiResultLibrary("voice");
  const { scope } = library;
  const [state, actions] = useOwnedStore(scope, () => createVoiceAdverts({ scope, library, onGenerated }));
  const { script, fresh, selectedId } = state;
  const sentIds = useOrdersUnderWay(scope, ADVERT_SERVICE);
  const playback = useAiAudioPlayback();
  const transfer = useAiMediaTransfer({ category: "ai-voice", extension: "mp3" });

  // The fresh advert goes first and is taken out of the library's items, so it can't appear twice:
  // fresh a with items a, b gives a, b.
  const kept = library.items.filter(isFinished).filter(({ id }) => id !== fresh?.id);
  const results = fresh ? [fresh, ...kept] : kept;
  // A resumed order can have brought its advert while its first request still waits for a reply.
  const isUnderWay = sentIds.some((sentId) => results.every(({ id }) => id !== sentId));
  // Null means that no card is shown. An id that isn't among the results falls back to the first
  // one.
  const file = selectedId === null ? undefined : (results.find(({ id }) => id === selectedId) ?? results[0]);

  useEffect(() => actions.setSheetOpen(visible), [actions, visible]);

  // Closing the sheet makes this undefined, which pauses playback as well.
  const shownId = visible ? file?.id : undefined;
  // An effect event reads the current playback without making it a dependency, so pressing play
  // doesn't trigger the check.
  const silenceOthers = useEffectEvent(() => {
    if (playback.activePlaybackKey !== shownId) playback.pause();
  });
  useEffect(() => silenceOthers(), [shownId]);

  // The actions are spread first, so a field named below would win over an action of the same
  // name.
  return {
    ...actions,
    loading: state.loading,
    /** An advert is being made, maybe that of an earlier customer. */
    isUnderWay,
    fetched: state.fetched,
    voiceCode: state.voiceCode,
    notices: namedNotices(state),
    text: script,
    chars: countVoiceChars(script),
    valid: isScriptValid(script),
    fresh,
    results,
    file,
    playback,
    transfer,
    library,
  };
}

export type AiVoiceStudio = ReturnType<typeof useAiVoiceStudio>;
