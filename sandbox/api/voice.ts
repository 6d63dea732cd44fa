/*
 * Prices spoken adverts and answers a request for one with an audio file. Quote and generation
 * both use `priceOf`, so the same rules set the quoted and the charged price. Generation starts a
 * job with that price, checks its status at once, and either refuses or sends the same tone
 * whatever the text, with the billing figures in headers.
 */
import { randomBytes } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { jobStatus, startJob } from "../ai/jobs";
import { offer } from "../ai/outcomeTags";
import { text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, FileReply, refuse } from "../http/replies";

const RIALS_PER_CHARACTER = 2;
const MIN_BILLABLE_CHARACTERS = 100;
const TONE = join(__dirname, "../media/tone.mp3");

export const voiceEndpoints: Endpoints = {
  "POST /api/voice/quote": ({ body }) => done(priceOf(text(body.text))),

  "POST /api/voice/generate": onlyOnce(["text", "voiceCode"], (call) => {
    const words = text(call.body.text);
    const { chars, billableCharacters, price } = priceOf(words);
    const job = startJob(call, { title: "إعلان صوتي", category: "ai_voice", price, words, endsAtCheck: 0 });
    if (jobStatus(call.account, job) === "refunded") {
      refuse("تعذر إنشاء الإعلان، وأُعيد المبلغ إلى رصيدك.", { refunded: true });
    }
    const orderId = `voice-${randomBytes(9).toString("hex")}`;
    return new FileReply(readFileSync(TONE), {
      "content-type": "audio/mpeg",
      "content-disposition": `attachment; filename="sarvo_${orderId}.mp3"`,
      "x-order-id": orderId,
      "x-chars": chars,
      "x-billable-characters": billableCharacters,
      "x-price": price,
    });
  }),
};

function priceOf(advert: string) {
  // Generation gets its price before it starts the job, so an empty text never starts one.
  if (!advert) refuse("يرجى كتابة نص الإعلان.");
  // 40 characters are billed as 100, which puts 200 into `offer`; 150 characters put in 300.
  const billableCharacters = Math.max(MIN_BILLABLE_CHARACTERS, advert.length);
  const { price } = offer(advert, billableCharacters * RIALS_PER_CHARACTER);
  return { chars: advert.length, billableCharacters, price };
}
