import { readFileSync } from "node:fs";
import { join } from "node:path";
import { hasTag } from "../ai/wishes";
import { text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, FileReply, refuse } from "../http/replies";
import { book } from "../state/ledger";

const RIALS_PER_CHARACTER = 2;
const SHORTEST = 100;
const TONE = join(__dirname, "../media/tone.mp3");

export const voiceEndpoints: Endpoints = {
  "POST /api/voice/quote": ({ body }) => done(priceOf(text(body.text))),

  "POST /api/voice/generate": onlyOnce(["text", "voiceCode"], ({ account, body, breakConnection }) => {
    const advert = text(body.text);
    const { chars, billableCharacters, price } = priceOf(advert);
    if (hasTag(advert, "refuse") || price > account.balance) refuse("رصيدك غير كافٍ.");
    if (hasTag(advert, "fail")) refuse("تعذر إنشاء الإعلان، ولم يُخصم منك شيء.");
    const row = book(account, { title: "إعلان صوتي", category: "ai_voice", kind: "debit", amount: price });
    if (hasTag(advert, "lost")) breakConnection();
    return new FileReply(readFileSync(TONE), {
      "content-type": "audio/mpeg",
      "content-disposition": `attachment; filename="sarvo_voice_${row.ref}.mp3"`,
      "x-order-id": row.ref,
      "x-chars": chars,
      "x-billable-characters": billableCharacters,
      "x-price": price,
    });
  }),
};

function priceOf(advert: string) {
  if (!advert) refuse("يرجى كتابة نص الإعلان.");
  const billableCharacters = Math.max(SHORTEST, advert.length);
  return { chars: advert.length, billableCharacters, price: billableCharacters * RIALS_PER_CHARACTER };
}
