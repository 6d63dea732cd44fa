/*
 * Checks the state functions of the phone field without drawing it: each takes the held input and
 * returns the next one. The main distinction is between a correction by one digit, which keeps the
 * field, and digits that can't be assigned clearly, which empty the number and ask for it again in
 * a new field. Leaving the field, touching the clear button and pressing it are called in the
 * orders in which a screen can deliver them.
 */
import {
  changePhoneText,
  clearPhone,
  leavePhoneField,
  NO_PHONE_INPUT,
  replacePhone,
  touchClearButton,
} from "./phoneInput";

/**
 * The text differs from the phone only where a leading zero was typed, as in 0771234567.
 */
const inFirstField = (phone: string, text = phone) => ({ phone, text, fieldId: 0, isUnclear: false });
/**
 * The raised fieldId means that the old text field is given up together with its focus.
 */
const IN_NEW_FIELD = { phone: "", text: "", fieldId: 1, isUnclear: true };

test.each([
  ["the first digit", [""], "7", inFirstField("7")],
  ["a pasted number", [""], "رقم +967 771-234-567", inFirstField("771234567")],
  ["no digit", [""], "+", inFirstField("")],
  ["a text without a clear number", [""], "770 780 441 200", IN_NEW_FIELD],
  ["several digits at once", [""], "7712345", IN_NEW_FIELD],
  ["a digit more inside", ["771234"], "7718234", inFirstField("7718234")],
  ["a digit less inside", ["771234567"], "77134567", inFirstField("77134567")],
  ["an Arabic digit", ["7712"], "7712٣", inFirstField("77123")],
  ["the ninth digit after a zero", ["077123456"], "0771234567", inFirstField("771234567", "0771234567")],
  ["a tenth digit", ["771234567"], "7712345678", inFirstField("771234567")],
  ["a deleted digit after a tenth one", ["771234567", "7712345678"], "77123456", inFirstField("77123456")],
  ["two digits too many", ["771234567", "7712345678"], "7712345677", IN_NEW_FIELD],
  ["two digits too many, before the tenth was removed", ["771234567"], "77123456777", IN_NEW_FIELD],
  ["a number pasted behind digits", ["77"], "77733111222", IN_NEW_FIELD],
  ["a number pasted over another one", ["771234567"], "733111222", IN_NEW_FIELD],
  ["an amount pasted behind digits", ["771234"], "771234500", IN_NEW_FIELD],
  ["all deleted at once", ["771234567"], "", inFirstField("")],
  ["a digit typed over all others", ["771234567"], "7", inFirstField("7")],
])("%s", (_case, before, entered, expected) => {
  // The first text is put into the state directly, since several digits such as 7712 entered at
  // once would be refused. Later ones pass through changePhoneText, so that 7712345678 leaves its
  // mark of a tenth digit for the next step.
  const held = before.reduce(
    (input, text) => (input.text ? changePhoneText(input, text) : { ...input, phone: text, text }),
    NO_PHONE_INPUT,
  );
  expect(changePhoneText(held, entered)).toMatchObject(expected);
});

test.each(["771234567", "7712"])("after %s was left, the next digit begins a new number", (phone) => {
  const left = leavePhoneField({ ...NO_PHONE_INPUT, phone, text: phone });
  expect(left).toMatchObject({ phone, text: "" });
  expect(changePhoneText(left, "7")).toMatchObject({ phone: "7", text: "7" });
  // The held text is already empty, so an empty entry means that digits still on the screen were
  // deleted.
  expect(changePhoneText(left, "")).toMatchObject({ phone: "", isUnclear: true });
});

test("clearing the number asks to type again if digits of the next one came before the press was handled", () => {
  for (const phone of ["7712", "771234567"]) {
    const touched = touchClearButton({ ...NO_PHONE_INPUT, phone, text: phone });
    expect(clearPhone(touched)).toMatchObject(inFirstField(""));
    // Leaving empties the text, which would look like a change since the touch if touchedText
    // weren't reset as well.
    expect(clearPhone(leavePhoneField(touched))).toMatchObject(inFirstField(""));
    // The two lengths reach different conditions: 7712 becomes 77127, so the text has changed,
    // while a tenth digit leaves the text alone and only sets hasTenthDigit.
    expect(clearPhone(changePhoneText(touched, `${phone}7`))).toMatchObject(IN_NEW_FIELD);
  }
});

test("digits of a cleared number that the text field still has aren't joined with the next ones", () => {
  // The third argument is what the field still showed. Without it, 771234577 would pass as a
  // complete pasted number, although its first seven digits belong to the cleared one.
  expect(changePhoneText(NO_PHONE_INPUT, "771234577", "7712345")).toMatchObject(IN_NEW_FIELD);
});

test("a number from elsewhere takes a new field, and the next one is typed into an empty one", () => {
  const chosen = replacePhone({ ...NO_PHONE_INPUT, phone: "771", text: "771" }, "771234567");
  expect(chosen).toMatchObject({ phone: "771234567", text: "", fieldId: 1 });
  expect(changePhoneText(chosen, "7")).toMatchObject({ phone: "7", text: "7" });
});
