/*
 * Checks, without a server, which replies count as a price, when a tier is offered, how an order
 * is described and how instructions are put together. The cases start from one valid `reply`,
 * `input` and `request` and change a few fields, so a refusal can be traced to the changed field.
 */
import { plain } from "../../../../lib/testing/plain";
import { type AssistantInput, inputProblem, instructionsOf } from "./assistantInput";
import { isAssistantOffered, readAssistantOffer } from "./assistantOffer";
import { assistantQuoteRequest, quotePriceText, readAssistantQuote } from "./assistantQuote";

/**
 * These 32 hexadecimal digits go into both the quote's id and its token, as a price is refused
 * when the two differ.
 */
const DIGITS = "0a9f".repeat(8);
/**
 * Joins the token's four parts with dots. By default the seal has 24 characters, the shortest
 * length that is accepted.
 */
const tokenOf = (digits: string, seal = 24, start = "ab-~1") =>
  [start, digits, "A".repeat(16), "_".repeat(seal)].join(".");
const reply = {
  reviewPolicy: "direct-v3",
  quoteId: `maq_${DIGITS}`,
  quoteToken: tokenOf(DIGITS),
  quoteTransport: "sealed-v1",
  maxChargeYER: "1500",
  expiresAt: "2027-01-01T00:00:00Z",
};
/**
 * The lyrics have exactly the permitted 5000 characters, so a single extra letter is enough for
 * the refusal in the last test.
 */
const input: AssistantInput = {
  lyrics: "ا".repeat(5000),
  mode: "vocal",
  preferredVoice: "male",
  preferredBacking: "men",
  composition: false,
  paymentMethod: "auto",
  discoveryScope: "account:1",
  typedInstructions: "",
  qualityTier: "economy",
  textContractVersion: 11,
};
const request = assistantQuoteRequest(input);

it("accepts a price only for the requested order", () => {
  // This reply has no `paymentAmount`, so the price comes from `maxChargeYER`, a text that is read
  // as a number. In the second reply the amount of 12 wins over the 1500, `fixedPointCharge` turns
  // the unit into points, and the seal has the greatest accepted length.
  const quote = readAssistantQuote(reply, request, "");
  expect(quote).toMatchObject({ price: 1500, isFinal: false });
  expect(plain(quotePriceText(quote))).toBe("1,500 ر.ي");
  const points = { ...reply, quoteToken: tokenOf(DIGITS, 65_536), paymentAmount: 12, fixedPointCharge: true };
  expect(plain(quotePriceText(readAssistantQuote(points, request, "")))).toBe("12 نقطة");
});

// A row holds the changes to the reply, the changes to the request and a part of the expected
// message. An empty `paymentAmount` is refused even though `maxChargeYER` is valid. The token rows
// fail narrowly: digits shifted by one place, a seal of 23 or 65,537 characters, and a first part
// of four characters where five are needed.
it.each([
  [{ reviewPolicy: "direct-v2" }, {}, "عقد المراجعة"],
  [{}, { styleMode: "preserve" }, "كلمات التأليف"],
  [{}, { qualityTier: "professional" }, "مستوى المساعد"],
  [{ qualityTier: "professional" }, {}, "مستوى المساعد"],
  [{ maxChargeYER: null }, {}, "سقف حجز"],
  [{ maxChargeYER: "مجانا" }, {}, "سقف حجز"],
  [{ paymentAmount: "" }, {}, "سقف حجز"],
  [{ quoteToken: tokenOf(`${DIGITS.slice(1)}0`) }, {}, "سقف حجز"],
  [{ quoteToken: tokenOf(DIGITS, 23) }, {}, "سقف حجز"],
  [{ quoteToken: tokenOf(DIGITS, 65_537) }, {}, "سقف حجز"],
  [{ quoteToken: tokenOf(DIGITS, 24, "abcd") }, {}, "سقف حجز"],
])("refuses %j for %j", (changes, asked, message) => {
  const read = () => readAssistantQuote({ ...reply, ...changes }, { ...request, ...asked } as never, "");
  expect(read).toThrow(message);
});

// Flags must be exactly `true`, so "yes" and "true" count as closed. With versions 10 and 9, the
// best common one is 10, which isn't the 11 that new orders request.
it("offers a tier only with the latest contract and policy", () => {
  const catalog = {
    enabled: true,
    qualityTiers: { economy: { enabled: true }, professional: { enabled: "yes" } },
    reviewPolicies: ["direct-v3"],
    textContractVersions: [10, 11],
  };
  const isOpen = (changes: object, tier: "economy" | "professional" = "economy") =>
    isAssistantOffered(readAssistantOffer({ data: { ...catalog, ...changes } }), tier);
  expect(isOpen({})).toBe(true);
  expect(isOpen({}, "professional")).toBe(false);
  expect(isOpen({ textContractVersions: [10, 9] })).toBe(false);
  expect(isOpen({ reviewPolicies: ["direct-v2"] })).toBe(false);
  expect(isOpen({ enabled: "true" })).toBe(false);
});

it("describes the lyrics and all wishes that are sent", () => {
  // The automatic backing leaves no entry in the description, so three typed lines become two
  // choices.
  const typed = { lyrics: "يا ليل", typedInstructions: "Lead: duet\nBacking: auto\nبهدوء" };
  expect(readAssistantQuote(reply, assistantQuoteRequest({ ...input, ...typed }), "").ordered).toEqual({
    words: ["يا ليل"],
    choices: ["الصوت: دويتو", "بهدوء"],
    files: [],
  });
});

// Outside a composition, the song's male voice is sent with an automatic backing, although "men"
// is preferred. In a composition, the song's "male" and "men" replace the typed "duet" and "none",
// and only the typed details survive.
it("sends the song's voices as instructions, and reports missing or too long texts", () => {
  expect(instructionsOf(input)).toBe("Lead: male\nBacking: auto\n");
  expect(instructionsOf({ ...input, preferredVoice: "auto" })).toBe("");
  expect(instructionsOf({ ...input, typedInstructions: "بهدوء" })).toBe("بهدوء");
  const song = { ...input, composition: true, typedInstructions: "Lead: duet\nBacking: none\nبهدوء" };
  expect(instructionsOf(song)).toBe("Lead: male\nBacking: men\nبهدوء");
  expect(inputProblem(input)).toBe("");
  // An unknown backing makes the instructions null, which gives the same message as a text that is
  // too long.
  expect(inputProblem({ ...song, preferredBacking: "choir" })).toMatch(/اختصر/);
  expect(inputProblem({ ...input, lyrics: " \n" })).toMatch(/أدخل كلمات/);
  expect(inputProblem({ ...input, lyrics: `${input.lyrics}ا` })).toMatch(/الكلمات تتجاوز 5000/);
});
