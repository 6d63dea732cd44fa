/*
 * Binds the music requests to one `request` function, which each method calls with its own path.
 * Covers and the assistant have a method for each step, while compositions and points take the
 * step as an argument that becomes the end of the path. Methods that create something demand an
 * idempotency key through their types.
 */
import type { ReplyEnvelope, RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";

/**
 * These lists serve twice: the action types are derived from them, and the calls below check
 * against them at run time. A new action needs only its word here.
 */
const COMPOSITION_ACTIONS = [
  "quote",
  "prepare",
  "create",
  "check",
  "history",
  "compile",
  "styles",
  "export-library",
  "retire-library",
] as const;
const POINTS_ACTIONS = ["catalog", "quote", "create", "status", "history"] as const;

export type MusicCompositionAction = (typeof COMPOSITION_ACTIONS)[number];
export type MusicPointsAction = (typeof POINTS_ACTIONS)[number];

/**
 * Makes the order's key compulsory for "create" alone. For example, `musicPoints("create", {})`
 * doesn't compile without a `requestId`, while `musicPoints("history")` needs no body.
 */
interface MusicAction<Action extends string, Key extends string> {
  <Order extends PaidOrder<Key>>(action: "create", order: Order): Promise<ReplyEnvelope>;
  (action: Exclude<Action, "create">, body?: object): Promise<ReplyEnvelope>;
}

export const aiMusicApi = (request: RequestOperation) => ({
  getAiMusicCoverCatalog: () => request("/api/music/cover/catalog"),
  quoteAiMusicCover: (body: object = {}) => request("/api/music/cover/quote", body),
  prepareAiMusicCover: (body: object = {}) => request("/api/music/cover/prepare", body),
  createAiMusicCover: <Order extends PaidOrder>(body: Order) => request("/api/music/cover/create", body),
  checkAiMusicCover: (body: object = {}) => request("/api/music/cover/check", body),
  peekAiMusicCover: (body: object = {}) => request("/api/music/cover/peek", body),
  getAiMusicCoverHistory: (body: object = {}) => request("/api/music/cover/history", body),

  musicComposition: (async (action: MusicCompositionAction, body: object = {}) => {
    // The action becomes part of the path, so a word outside the list must stop here. As the
    // function is async, the caller gets a rejected promise, not a synchronous throw.
    if (!COMPOSITION_ACTIONS.includes(action)) throw new Error("إجراء غير صالح.");
    return request(`/api/music/composition/${action}`, body);
  }) as MusicAction<MusicCompositionAction, "client_trx_id">,

  // `refresh` is sent only if it is exactly true; otherwise the body is empty.
  getAiMusicAssistantCatalog: (options: { refresh?: boolean } = {}) =>
    request("/api/music/assistant/catalog", options.refresh === true ? { refresh: true } : {}),
  quoteAiMusicAssistant: (body: object = {}) => request("/api/music/assistant/quote", body),
  createAiMusicAssistant: <Order extends PaidOrder>(body: Order) =>
    request("/api/music/assistant/create", body),
  checkAiMusicAssistant: (body: object = {}) => request("/api/music/assistant/check", body),
  historyAiMusicAssistant: (body: object = {}) => request("/api/music/assistant/history", body),

  musicPoints: (async (action: MusicPointsAction, body: object = {}) => {
    // The same check against the points list, which is shorter: "prepare" passes for compositions
    // and is rejected here.
    if (!POINTS_ACTIONS.includes(action)) throw new Error("الإجراء غير متاح.");
    return request(`/api/music/points/${action}`, body);
  }) as MusicAction<MusicPointsAction, "requestId">,
});
