/**
 * The music studio: covers of recordings, composed songs, and what can be made of finished tracks. Its screens stand on
 * `orders/useMusicStudioOrders`. Other features import from here; inside the studio, import the module itself.
 *
 * | question                                                           | module                                      |
 * | ------------------------------------------------------------------ | ------------------------------------------- |
 * | What does the studio show, and what ties its parts together?       | `AiMusicCoverScreen`, `CreateTab`           |
 * | Where are words, style and performance of a song set?              | `composer/MusicStudioComposer`              |
 * | Where is heard, kept and used again what was made?                 | `library/MusicStudioLibrary`                |
 * | What does a reply of the server hold: price, task, upload place?   | `replies/readReply`                         |
 * | Which tracks, and which orders with which outcome?                 | `replies/musicTracks`, `musicOrders`        |
 * | How do money, sizes, times, file names and failures read?          | `replies/formats`                           |
 * | Has the server been asked already, and what is the points balance? | `discovery/musicDiscovery`                  |
 * | What does the server offer and list, kept and shown?               | `discovery/coverData`                       |
 * | What does the server offer right now, within which limits?         | `catalog/coverCatalog`                      |
 * | Which voices, engines and styles can be chosen?                    | `catalog/musicChoices`, `stylePresets`      |
 * | Can a song be composed from this style, and with which settings?   | `composition/compositionRecipe`             |
 * | Which styles does a search find?                                   | `composition/filterCompositionPresets`      |
 * | Which styles does the account keep on the phone?                   | `composition/library/styleLibrary`          |
 * | How do the styles that the server once kept get there?             | `composition/library/oldLibrary`            |
 * | What has the person entered, and what does each change do?         | `form/musicDraft`, `formActions`            |
 * | What does the form hold, and what may be entered?                  | `form/musicForm`, `formLimits`              |
 * | Where do the weights stand, and what does moving one change?       | `form/formWeights`                          |
 * | What do the lyric assistant's results change, and how do they go?  | `form/assistantLyrics`, `assistantActions`  |
 * | Can the form be ordered, and what goes to the server?              | `form/musicFormProblem`, `musicRequest`     |
 * | What is a source recording, and how does a request name it?        | `source/musicSource`                        |
 * | Where does it come from: the phone, a track, an earlier upload?    | `source/sourceSelection`                    |
 * | How does a file of the phone get to the server?                    | `source/audioFiles`, `audioUpload`          |
 * | How is an order priced, paid and followed to its end?              | `orders/placing`, `following`               |
 * | How does any paid order of the studio go out?                      | `orders/submitMusicCover`                   |
 * | How are tracks played when their links have run out?               | `playback/linkRenewal`                      |
 * | Where does a slider stand, and what does a place on it mean?       | `sliders/songLength`, `unitSteps`           |
 * | Which tier of the service does the work?                           | `controls/MusicQualityChoice`               |
 * | What can be made of a finished track?                              | `processing/trackProcesses`                 |
 * | How is that priced, paid and, for free, fetched again?             | `processing/useAiMusicProcessing`           |
 * | How are music points bought, also when a reply is lost?            | `points/pointsController`                   |
 * | What of that does the studio show?                                 | `points/useMusicPoints`, `MusicPointsPanel` |
 * | What does a composition need of the studio's form?                 | `composition/compositionForm`               |
 * | How are styles loaded, kept, and made of a description?            | `composition/service/musicComposition`      |
 * | Where does the person choose or describe a style?                  | `composition/panel/MusicCompositionPanel`   |
 */
export { SVAiGenerationStatus as MusicGenerationStatus } from "../ai/shared/controls/SVAiGenerationStatus";
export {
  MUSIC_FOREGROUND_POLL_LIMIT,
  MUSIC_MANUAL_CHECK_MS,
  MUSIC_STATUS_POLL_MS,
} from "../ai/shared/controls/statusTimes";
export { text as clean } from "../../lib/text";
export { replyData as responseData } from "../../services/replies";
export {
  type CompositionCapabilities,
  DEFAULT_AI_MUSIC_COVER_LIMITS,
  type MusicCoverCatalog,
  type MusicCoverLimits,
  type MusicProcessingCapabilities,
  normalizeMusicCoverCatalog,
} from "./catalog/coverCatalog";
export { DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS, normalizeFidelityPresets } from "./catalog/fidelityPresets";
export {
  AI_MUSIC_COVER_FEATURE,
  AI_MUSIC_COVER_FIDELITY,
  AI_MUSIC_COVER_VARIETY,
  AI_MUSIC_COVER_VOICES,
  DEFAULT_AI_MUSIC_COVER_MODELS,
} from "./catalog/musicChoices";
export {
  AI_MUSIC_COVER_STYLE_PRESETS,
  AI_MUSIC_STYLE_GROUPS,
  findStylePreset,
  getStylePresetsForGroup,
} from "./catalog/stylePresets";
export {
  compositionRecipe,
  type CompositionRecipe,
  compositionResultApplicable,
  type CompositionSnapshot,
} from "./composition/compositionRecipe";
export type {
  CompositionFormActions,
  CompositionFormValues,
  CompositionPreferences,
} from "./composition/compositionForm";
export { filterCompositionPresets } from "./composition/filterCompositionPresets";
export { ensureCompositionLibrary, importCompositionLibrary } from "./composition/library/oldLibrary";
export { type CompositionLibrary, readCompositionLibrary } from "./composition/library/storedLibrary";
export { type CompositionStyleItem, compositionStyleName } from "./composition/library/styleItem";
export {
  compositionLibraryView,
  favoriteCompositionStyle,
  removeCompositionStyle,
  saveCompositionStyle,
} from "./composition/library/styleLibrary";
export { MusicCompositionPanel } from "./composition/panel/MusicCompositionPanel";
export { MusicCompositionResult } from "./composition/panel/MusicCompositionResult";
export { MusicCompositionSaveDialog } from "./composition/panel/MusicCompositionSaveDialog";
export { MusicCompositionSupport } from "./composition/panel/MusicCompositionSupport";
export { MusicCompositionUnderstanding } from "./composition/panel/MusicCompositionUnderstanding";
export { MusicPresetBrowser } from "./composition/panel/MusicPresetBrowser";
export {
  type CompositionDiagnostic,
  type CompositionOrder,
  type CompositionQuote,
  musicCompositionDiagnostic,
  musicCompositionSupportText,
} from "./composition/service/understandingReplies";
export { type CompositionController, useMusicComposition } from "./composition/service/useMusicComposition";
export {
  type MusicQualityCapabilities,
  MusicQualityChoice,
  type MusicQualityTier,
} from "./controls/MusicQualityChoice";
export {
  invalidateMusicDiscovery,
  isMusicDiscoveryFresh,
  loadMusicDiscovery,
  type MusicDiscoveryCache,
  readCachedMusicPointsBalance,
  readMusicDiscovery,
} from "./discovery/musicDiscovery";
export { useAiMusicCoverData } from "./discovery/useAiMusicCoverData";
export type { MusicFormActions } from "./form/formActions";
export { normalizePresetWeights } from "./form/formWeights";
export { type AssistantUndo, compositionDraftDefaults, type MusicCoverDraft } from "./form/musicDraft";
export type { StudioOperation } from "./form/musicForm";
export { compositionGeneratePayload, type MusicCoverRequest } from "./form/musicRequest";
export { MusicProcessingActions } from "./processing/MusicProcessingActions";
export { MusicProcessingModal } from "./processing/MusicProcessingModal";
export type { MusicProcess } from "./processing/trackProcesses";
export { useAiMusicProcessing } from "./processing/useAiMusicProcessing";
export { MusicPointsPanel } from "./points/MusicPointsPanel";
export { type MusicPointsReference, pointsStorageKey, storedPointsReference } from "./points/openPurchase";
export { createPointsController, type MusicPointsState } from "./points/pointsController";
export type {
  MusicPointsCatalog,
  MusicPointsPackage,
  MusicPointsPreview,
  MusicPointsReceipt,
} from "./points/pointsReplies";
export { useMusicPoints } from "./points/useMusicPoints";
export { useAiMusicCoverForm } from "./form/useAiMusicCoverForm";
export { useMusicCoverDraft } from "./form/useMusicCoverDraft";
export { MusicPriceBar } from "./orders/MusicPriceBar";
export { MusicStudioCatalogLoading } from "./orders/MusicStudioCatalogLoading";
export { submitMusicCover } from "./orders/submitMusicCover";
export { useMusicStudioOrders } from "./orders/useMusicStudioOrders";
export {
  createMusicGeneratedResolver,
  createMusicOriginalResolver,
  type MusicPlaybackSource,
} from "./playback/linkRenewal";
export { useAiMusicTrackMedia } from "./playback/useAiMusicTrackMedia";
export {
  formatBytes,
  formatHistoryDate,
  formatMoney,
  formatPlaybackTime,
  safeCoverFileName,
  sanitizeError,
} from "./replies/formats";
export {
  getHistoryItems,
  type MusicOrder,
  type MusicOriginalUpload,
  normalizeTaskStatus,
} from "./replies/musicOrders";
export { getResults, type MusicTrack } from "./replies/musicTracks";
export {
  getQuoteInfo,
  getTaskInfo,
  getUploadSlot,
  type MusicQuote,
  type MusicTaskInfo,
  type MusicUploadSlot,
  normalizeAsset,
} from "./replies/readReply";
export { durationSliderValue } from "./sliders/songLength";
export {
  assertLocalAudioAvailable,
  inspectLocalAudio,
  releasePickerAudioCopy,
  stageAudioSource,
} from "./source/audioFiles";
export {
  createMusicUploadReuse,
  type MusicUploadReceipt,
  type MusicUploadRecord,
  uploadAudio,
} from "./source/audioUpload";
export { generatedMusicSource } from "./source/librarySources";
export { musicSourcePayload, type MusicSourceAudio } from "./source/musicSource";
export { useAiMusicSource } from "./source/useAiMusicSource";
