import { useEffect } from "react";
import { useOwnedStore } from "../../../frame/ownedStore";
import { useAiResultLibrary } from "../../ai/shared/library/useAiResultLibrary";
import { type AssistantOrder, isSameLyrics } from "../engine";
import {
  type AssistantStudio,
  inputOf,
  openedResultOf,
  recoveryOrderOf,
  shownOrderOf,
} from "./orders/assistantStore";
import { createMusicAssistant } from "./orders/musicAssistant";
import { applyProblem, resultOf } from "./orders/results";
import { inputProblem, inputSignature, instructionsOf, styleModeOf } from "./request/assistantInput";
import { isAssistantOffered } from "./request/assistantOffer";
import { useAiMusicAssistantRecovery } from "./useAiMusicAssistantRecovery";
import { useImprovement } from "./useImprovement";

type AssistantOptions = Pick<AssistantStudio, "lyrics"> & Partial<AssistantStudio>;

export type MusicAssistant = ReturnType<typeof useAiMusicAssistant>;

/** The paid lyric assistant of the signed-in account, beside the studio's form. */
export function useAiMusicAssistant(options: AssistantOptions) {
  const library = useAiResultLibrary("music-assistant");
  const studio: AssistantStudio = {
    ...options,
    mode: options.mode ?? "vocal",
    preferredVoice: options.preferredVoice ?? "auto",
    preferredBacking: options.preferredBacking ?? "auto",
    composition: options.composition ?? false,
    paymentMethod: options.paymentMethod ?? "wallet",
    discoveryScope: options.discoveryScope ?? library.scope,
  };
  const [state, assistant] = useOwnedStore(`${library.scope} ${studio.discoveryScope}`, () =>
    createMusicAssistant(library, studio),
  );
  useEffect(() => assistant.follow(studio));

  const { quote, qualityTier, offer, busy } = state;
  const input = inputOf(studio, state);
  const signature = inputSignature(input);
  const order = shownOrderOf(state, library.items);
  const recoveryOrder = recoveryOrderOf(state, library.items);
  const { check, checkInBackground, restoreUnread } = assistant;
  useAiMusicAssistantRecovery({ order, scope: library.scope, check: checkInBackground, busy });
  useEffect(() => void restoreUnread(), [restoreUnread, studio.lyrics, busy]);

  const opened = openedResultOf(state, signature);
  const isForSong = (each: AssistantOrder | null) =>
    each !== null && input.lyrics.trim() !== "" && isSameLyrics(each.originalLyrics, input.lyrics);
  const improvement = useImprovement([order, opened].find(isForSong) ?? null);
  return {
    enabled: isAssistantOffered(offer, qualityTier),
    availability: state.availability,
    qualityTier,
    tierCapabilities: offer.tierCapabilities,
    textContractVersion: offer.textContractVersion,
    styleMode: styleModeOf(input),
    selected: input.mode === "vocal" ? state.selected : null,
    userInstructions: instructionsOf(input) ?? state.typedInstructions,
    // The price belongs to one input. It is hidden after a change, and shown again if the change is undone.
    quote: quote?.inputSignature === signature ? quote : null,
    order,
    /** The shown order is for the lyrics in the form, not for those of another customer. */
    isOrderOfSong: isForSong(order),
    lastFailure: isForSong(state.lastFailure) ? state.lastFailure : null,
    recoveryOrder,
    /** The order that is still open is for the lyrics in the form, too. */
    canRecoverCurrentDraft: isForSong(recoveryOrder),
    /** The status of better lyrics for the song in the form, until they are applied. */
    improvement: input.mode === "vocal" ? improvement : null,
    /** The result that is being read. */
    preview: opened && resultOf(opened),
    previewOrderId: opened?.orderId ?? "",
    previewProblem: opened ? applyProblem(opened, input.lyrics) : "",
    results: state.results,
    resultsState: state.resultsState,
    busy,
    notice: (state.showsProblem && inputProblem(input)) || state.notice,
    refreshAvailability: assistant.refreshAvailability,
    setSelected: assistant.setSelected,
    setQualityTier: assistant.setQualityTier,
    setUserInstructions: assistant.setUserInstructions,
    createQuote: assistant.createQuote,
    run: assistant.run,
    check,
    apply: assistant.apply,
    openPanel: assistant.openPanel,
    loadResults: assistant.loadResults,
    openResult: assistant.openResult,
    closeResult: assistant.closeResult,
  };
}
