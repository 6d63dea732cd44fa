/*
 * Checks how a provider's field definitions become inputs and how entered values become the data
 * of an order. The tests go from a single definition to lists of them, then to the payload and to
 * the choices made for games and chat apps. Each passes plain objects to the real functions, with
 * no mocks or shared state, so the order of the tests does not matter.
 */
import { getChatInputFields } from "./chatFields";
import { canVerifyGamePlayer, getGameInputFields, getPlayerVerificationExtra } from "./gameFields";
import {
  buildDigitalFieldPayload,
  describeEntered,
  getConfiguredIdentityFields,
  normalizeDigitalIdentityField,
} from "./identityFields";

/**
 * Reduces fields to their keys, so that one short array checks both the choice and the order.
 */
const keysOf = (fields: { key: string }[]) => fields.map(({ key }) => key);

// The row "constructor" guards against a lookup table answering with an inherited member. The last
// row has no source, so its key is made from its position: index 2 gives "field_3".
test.each([
  [
    " Player-ID ",
    { key: "playerId", sourceKey: " Player-ID ", label: "معرف اللاعب", keyboardType: "number-pad" },
  ],
  ["Server Name", { key: "server_name", label: "بيانات اللاعب", keyboardType: "default" }],
  ["character", { key: "charname", label: "اسم الشخصية", keyboardType: "default" }],
  ["username", { key: "accountId", label: "معرف اللاعب", keyboardType: "default" }],
  ["constructor", { key: "constructor", label: "بيانات اللاعب" }],
  ["", { key: "accountId", sourceKey: "accountId" }],
  [
    { source: "mobile", required: false },
    { key: "phoneNumber", optional: true, keyboardType: "phone-pad" },
  ],
  [
    { label: "الرمز", keyboardType: "email-address" },
    { key: "field_3", keyboardType: "email-address" },
  ],
])("the definition %j becomes %j", (definition, expected) => {
  // toMatchObject compares only the properties listed in a row; others may differ unnoticed.
  expect(normalizeDigitalIdentityField(definition, 2, "game")).toMatchObject(expected);
});

test("field definitions are read from lists and from objects by the provider's keys, without duplicates", () => {
  // Seven entries leave four fields: null is skipped, while "uid" and "server" repeat earlier
  // ones. An explicit source wins over the object key, so user becomes playerId, and the empty
  // label of zone gives way to the default.
  const fields = getConfiguredIdentityFields({
    edFields: { zone: "", server: "الخادم", user: { source: "uid" }, phone: { required: false } },
    fields: ["uid", null, "server"],
  });
  expect(fields.map(({ key, sourceKey, label }) => [key, sourceKey, label])).toEqual([
    ["zoneId", "zone", "المنطقة"],
    ["serverId", "server", "الخادم"],
    ["playerId", "uid", "معرف اللاعب"],
    ["phoneNumber", "phone", "رقم الهاتف"],
  ]);
});

test("an order has names as typed and numbers in Latin digits, under the app's key and the provider's", () => {
  const fields = getConfiguredIdentityFields({
    fields: ["user_id", { key: "level", keyboardType: "numeric" }, "charname", "zone"],
  });
  const values = { playerId: " ٧٧١ ", level: "٩", charname: " Ali Baba ", zoneId: "  " };
  // The blank zone is left out entirely, and the player's id appears twice because the provider
  // calls it user_id.
  expect(buildDigitalFieldPayload(fields, values)).toEqual({
    playerId: "771",
    user_id: "771",
    level: "9",
    charname: "Ali Baba",
  });
  // Here the blank zone is present again as an empty string.
  expect(getPlayerVerificationExtra(fields, values)).toEqual({
    serverId: "",
    zoneId: "",
    charname: "Ali Baba",
  });
});

test("a game asks for the player and at most one other field", () => {
  const optional = { required: false };
  const fields = [{ source: "zone", ...optional }, { source: "charname", ...optional }, "uid"];
  // Neither zone nor charname is required, so the first of them is taken.
  expect(keysOf(getGameInputFields({ fields }))).toEqual(["playerId", "zoneId"]);
  // The phone is required and so passes the optional zone, although it comes last.
  expect(keysOf(getGameInputFields({ fields: [...fields, "phone"] }))).toEqual(["playerId", "phoneNumber"]);
  // No server field is configured here, so one has to be added.
  expect(keysOf(getGameInputFields({ fields, requiresServerId: "YES" }))).toEqual(["playerId", "serverId"]);
  expect(getGameInputFields({ numField: "uid" })).toMatchObject([{ key: "playerId", sourceKey: "uid" }]);
});

// One flag that turns the check off outweighs one that turns it on, the number 2 does not count as
// set, and in the last row the only field is charname, which leaves no player to look up.
test.each([
  [{ supports_player_check: "enabled" }, true],
  [{ supports_player_check: "enabled", verificationDisabled: 1 }, false],
  [{ supportsPlayerCheck: 2 }, false],
  [{ hasVerification: true, numField: "charname" }, false],
])("the player check of %j is offered: %s", (game, isOffered) => {
  expect(canVerifyGamePlayer(game)).toBe(isOffered);
});

test("a chat app asks for the account first, and for a phone number if it is required", () => {
  expect(keysOf(getChatInputFields({ fields: ["phone", "uid"], numField: "user" }))).toEqual([
    "playerId",
    "phoneNumber",
  ]);
  const optionalPhone = [{ source: "phone", required: false }];
  expect(getChatInputFields({ fields: optionalPhone, requirePhone: true })).toMatchObject([
    { key: "accountId", label: "معرف الحساب" },
    { key: "phoneNumber", required: true, optional: false },
  ]);
  // The string "1" counts for require_phone, but in the next line "true" does not count for
  // requirePhone.
  expect(keysOf(getChatInputFields({ require_phone: "1" }))).toEqual(["accountId", "phoneNumber"]);
  expect(keysOf(getChatInputFields({ requirePhone: "true" }))).toEqual(["accountId"]);
});

test("a pasted id is sent without marks and spaces, a name as it is seen, and no password is stored", () => {
  const fields = getConfiguredIdentityFields({
    fields: [
      "uid",
      { source: "player_tag", keyboardType: "default" },
      "charname",
      "account_id",
      "account_password",
    ],
  });
  // The escapes are invisible direction marks and a no-break space, as they come along with copied
  // text. They go from every value, but inner spaces go only from the id: "512 345 67" becomes
  // "51234567", while "Ali Baba" and "Ahmed Ali" keep theirs.
  const values = {
    playerId: "\u200F512 345\u00A067\u200E",
    player_tag: "\u2066#2PP9\u2069",
    charname: "\u202AAli Baba\u202C",
    accountId: "\u200FAhmed Ali",
    account_password: "secret",
  };
  expect(buildDigitalFieldPayload(fields, values)).toMatchObject({
    playerId: "51234567",
    player_tag: "#2PP9",
    charname: "Ali Baba",
    accountId: "Ahmed Ali",
    account_password: "secret",
  });
  // Five fields give four values: the password is sent with the order but not described.
  expect(describeEntered(fields, values).map(({ value }) => value)).toEqual([
    "51234567",
    "#2PP9",
    "Ali Baba",
    "Ahmed Ali",
  ]);
});
