/*
 * Checks how typed numbers and operator words become network keys, in tables of cases. Numbers are
 * first reduced to their local form and the operator is read from its first two digits; words are
 * looked up among the aliases. The later tests combine both, where a named operator and a prefix
 * may disagree.
 */
import {
  detectNetworkFromPhone,
  detectTelecomNetworkFromPhone,
  isTelecomQueryAllowed,
  isValidPhoneForNetwork,
  normalizeTelecomNetwork,
  normalizeTelecomPhone,
  resolveNetwork,
} from "./operators";

// In the case with both country codes, 00967 is removed first and 967 next, leaving 701234567.
// "991234567890" has no known prefix followed by seven digits, so its first nine digits are kept.
test.each([
  ["Arabic-Indic digits", "٧٧١٢٣٤٥٦٧", "771234567", "ym"],
  ["Persian digits", "۷۳۱۲۳۴۵۶۷", "731234567", "you"],
  ["country code with blanks and hyphens", "+967 77-123 4567", "771234567", "ym"],
  ["international prefix", "00967711234567", "711234567", "sabafon"],
  ["both country code forms", "00967967701234567", "701234567", "way"],
  ["a single leading zero", "0781234567", "781234567", "ym"],
  ["no number inside a long run", "991234567890", "991234567", null],
  ["the leftmost of two possible numbers", "101234567712345678", "101234567", "yemen4g"],
  ["two numbers one after the other", "731234567 771234567", "731234567", "you"],
  ["a number still being typed", "77123", "77123", "ym"],
  ["nothing", null, "", null],
])("the local number and its operator from %s", (_case, typed, phone, network) => {
  expect(normalizeTelecomPhone(typed)).toBe(phone);
  expect(detectNetworkFromPhone(typed)).toBe(network);
  expect(detectTelecomNetworkFromPhone(typed)).toBe(network ?? "");
});

// Unknown words come back in lower case. "constructor" would find an inherited property if the
// aliases were a plain object.
test.each([
  [" YEMEN-Mobile ", "ym"],
  ["4G", "yemen4g"],
  ["سبافون", "sabafon"],
  ["Yemen Mobile", "yemen mobile"],
  ["constructor", "constructor"],
  [undefined, ""],
])("the word %p names the operator %p", (word, network) => {
  expect(normalizeTelecomNetwork(word)).toBe(network);
});

test.each([
  ["a named operator wins over the prefix", "way", "771234567", "way"],
  ["a record names it in any of its fields", { net: "", provider: "saba" }, "771234567", "sabafon"],
  ["an unknown word leaves it to the prefix", { operator: "other" }, "731234567", "you"],
  ["nothing known", undefined, "", null],
])("resolving an operator: %s", (_case, named, phone, network) => {
  expect(resolveNetwork(named, phone)).toBe(network);
});

// 77 and 78 both belong to ym, so they fit each other. Two empty values don't, as no operator is
// detected.
test("a number fits only the operator of its prefix", () => {
  expect(isValidPhoneForNetwork("77", "78")).toBe(true);
  expect(isValidPhoneForNetwork("77", "you")).toBe(false);
  expect(isValidPhoneForNetwork("", "")).toBe(false);
});

// Each refusal fails one condition: you doesn't answer queries, 77123456 has only eight digits,
// and 78 isn't a prefix of yemen4g.
test.each([
  ["101234567", "4g", true],
  ["781234567", "ym", true],
  ["731234567", "you", false],
  ["77123456", "ym", false],
  ["781234567", "yemen4g", false],
])("asking the operator about %s of %s is allowed: %p", (phone, network, allowed) => {
  expect(isTelecomQueryAllowed(phone, network)).toBe(allowed);
});
