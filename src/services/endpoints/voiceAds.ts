/*
 * Prices and creates a spoken advert from a script. Both methods answer a blank script with a
 * failure before anything is sent. The quote goes through the given `request`, while generation
 * makes its own binary request, as the reply body is audio and the order's details come in
 * headers. Generation announces the payment before it looks at the audio, so a later failure still
 * carries the order id.
 */
import { bytesToBase64 } from "../../lib/base64";
import { toNumber } from "../../lib/numbers";
import { text } from "../../lib/text";
import { notifyMovedMoney, notifyOperationsMutationFromResponse } from "../operations/mutations";
import type { ReplyEnvelope, RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";
import { AI_EXECUTION_TIMEOUT_MS } from "../requests/paths";
import { workerBinaryRequest } from "../requests/workerBinaryRequest";

const GENERATE_PATH = "/api/voice/generate";

export interface VoiceAdRequest {
  client_trx_id?: string;
  text?: string;
  voiceCode?: string;
  styleCode?: string;
}

export interface AiVoiceAdAudio {
  success: true;
  base64Audio: string;
  audioBytes: number;
  fileName: string;
  orderId: string;
  chars: number;
  billableCharacters: number;
  /** In rials. */
  price: number;
  contentType: string;
  worker_url: string;
}

export interface VoiceAdFailure extends ReplyEnvelope {
  success: false;
}

export const voiceAdsApi = (request: RequestOperation) => ({
  async quoteAiVoiceAd({ text: script, voiceCode, styleCode }: VoiceAdRequest = {}): Promise<ReplyEnvelope> {
    if (!text(script)) return missingScript();
    return request("/api/voice/quote", { text: text(script), voiceCode, styleCode });
  },

  async generateAiVoiceAd(
    ad: VoiceAdRequest & PaidOrder,
    onProgress?: (share: number) => void,
  ): Promise<AiVoiceAdAudio | VoiceAdFailure> {
    // Only these four fields are sent; whatever else the paid order carries stays here.
    const { client_trx_id, text: script, voiceCode, styleCode } = ad;
    if (!text(script)) return missingScript();

    const reply = await workerBinaryRequest(
      GENERATE_PATH,
      { client_trx_id, text: text(script), voiceCode, styleCode },
      { timeoutMs: AI_EXECUTION_TIMEOUT_MS, acceptContentTypePrefix: "audio/", onProgress },
    );
    // A failed reply doesn't prove that nothing was paid, for example after a timeout. So the
    // reply is reported with its original `error`, before that is replaced by the text to show.
    if (!reply.success) {
      notifyOperationsMutationFromResponse(GENERATE_PATH, reply);
      const error = reply.timeout
        ? "استغرقت عملية إنشاء الإعلان وقتًا أطول من المعتاد. يرجى المحاولة لاحقًا."
        : text(reply.error) || "تعذر الاتصال بخدمة الإعلان الصوتي.";
      return { ...reply, error };
    }

    const header = (name: string) => text(reply.headers.get(name));
    const orderId = header("x-order-id");
    // The advert is paid by now, even if its audio is lost.
    notifyMovedMoney(GENERATE_PATH, orderId);

    const audio = new Uint8Array(reply.arrayBuffer);
    // Spread into both failures below, so that the caller can tell a paid order with unusable
    // audio from an order that failed.
    const lost = { orderId, invalid_response: true };
    if (!audio.length) return { ...failure("تم إنشاء الطلب لكن لم يتم استلام ملف صوتي صالح."), ...lost };
    const base64Audio = encode(audio);
    if (!base64Audio) return { ...failure("تعذر تجهيز الملف الصوتي للحفظ على الجهاز."), ...lost };

    return {
      success: true,
      base64Audio,
      audioBytes: audio.length,
      fileName: fileNameFrom(header("content-disposition")),
      orderId,
      chars: toNumber(header("x-chars")),
      billableCharacters: toNumber(header("x-billable-characters")),
      price: toNumber(header("x-price")),
      contentType: reply.contentType || "audio/mpeg",
      worker_url: reply.worker_url,
    };
  },
});

function failure(error: string): VoiceAdFailure {
  return { success: false, error };
}

function missingScript(): VoiceAdFailure {
  return failure("يرجى كتابة نص الإعلان.");
}

/**
 * Returns an empty string if the conversion throws, so that the caller can still return the order
 * id of the paid advert.
 */
function encode(audio: Uint8Array): string {
  try {
    return bytesToBase64(audio);
  } catch {
    return "";
  }
}

/**
 * Each run of other characters becomes one underscore: `filename="my ad.mp3"` gives `my_ad.mp3`.
 * Without a name, the current time makes one.
 */
function fileNameFrom(contentDisposition: string): string {
  const named = /filename="?([^"]*)/.exec(contentDisposition)?.[1]?.replace(/[^A-Za-z0-9_.-]+/g, "_");
  return named || `sarvo_voice_${Date.now()}.mp3`;
}
