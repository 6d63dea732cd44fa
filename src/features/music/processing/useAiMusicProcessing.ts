/*
 * Connects the store of a tool's request to React. The store belongs to the account scope, while
 * the other options are handed over with each call, so an action works with the values of the
 * render that created it. What the dialog gets is a copy of the composer, in which the quote can
 * be hidden.
 */
import { useNavigationBackLayer, type AppNavigation } from "../../../frame/navigation";
import { useOwnedStore } from "../../../frame/ownedStore";
import type { AccountScope } from "../../../services/session/accountScope";
import type { MusicSourceAudio } from "../source/musicSource";
import { createMusicProcessing } from "./musicProcessing";
import type { MusicProcessingComposer, ProcessedOrder, ProcessedTrack } from "./openRequest";
import type { ProcessingOptions } from "./placeTrackProcess";
import type { MusicProcess } from "./trackProcesses";

interface MusicProcessingOptions extends ProcessingOptions {
  /** The signed-in account. A change closes the open request. */
  scope: AccountScope;
  navigation: AppNavigation;
}

export type MusicProcessingController = ReturnType<typeof useAiMusicProcessing>;

/** The open request of a song tool. `MusicProcessingModal` shows it. */
export function useAiMusicProcessing({ scope, navigation, ...options }: MusicProcessingOptions) {
  const [{ composer, busy, isOrdering }, processing] = useOwnedStore(scope, () =>
    createMusicProcessing(scope),
  );
  // The layer is active only while a request is open. Going back then closes the request, and
  // `true` reports the event as handled.
  useNavigationBackLayer(
    navigation,
    () => {
      processing.close();
      return true;
    },
    composer !== null,
  );
  // A quote holds for one payment method. After a switch to another one the dialog gets null
  // instead of the old price, though the store's own quote isn't touched here.
  const isPriceValid = composer?.quote?.paymentMethod === options.paymentMethod;
  return {
    composer: composer && { ...composer, quote: isPriceValid ? composer.quote : null },
    busy,
    isOrdering,
    open: (operation: MusicProcess, entry: ProcessedOrder, track: ProcessedTrack) =>
      processing.openTrack(operation, entry, track, options),
    openUploaded: (audio: MusicSourceAudio | null) => processing.openUploaded(audio, options),
    change: (patch: Partial<MusicProcessingComposer>) => processing.change(patch),
    close: processing.close,
    execute: () => void processing.execute(options),
  };
}
