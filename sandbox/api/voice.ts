import { text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, FileReply, refuse } from "../http/replies";
import { book } from "../state/ledger";

const RIALS_PER_CHARACTER = 2;
const SHORTEST = 100;

export const voiceEndpoints: Endpoints = {
  "POST /api/voice/quote": ({ body }) => done(priceOf(text(body.text))),

  "POST /api/voice/generate": onlyOnce(["text"], ({ account, body }) => {
    const { chars, billableCharacters, price } = priceOf(text(body.text));
    if (price > account.balance) refuse("رصيدك لا يكفي لهذه العملية.");
    const row = book(account, { title: "إعلان صوتي", category: "ai_voice", kind: "debit", amount: price });
    return new FileReply(silence(3), {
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

/** MP3 frames that hold no sound: 128 kbit/s at 44.1 kHz gives 417 bytes for each 26 ms. */
function silence(seconds: number): Buffer {
  const frame = Buffer.alloc(417);
  frame.writeUInt32BE(0xfffb9000);
  return Buffer.concat(Array.from({ length: Math.ceil(seconds / 0.026) }, () => frame));
}
