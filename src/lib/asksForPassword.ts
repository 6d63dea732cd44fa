import { unifySpelling } from "./text";

/** "pass" and its like only as whole words, as a passport isn't a password. */
const PASSWORD =
  /(^| )(ال)?(pass|pwd|pw|pin|باس)( |$)|password|passwd|passcode|با?[سص] ?و+رد|كلم\p{L}* ?(ال)?(مرور|سر)|(رقم|رمز|كود)\p{L}* ?(ال)?(مرور|سري)/u;

/** Whether a field's names or labels ask for a password, which must not be stored on the phone. */
export function asksForPassword(...names: unknown[]): boolean {
  const words = unifySpelling(names.join(" "))
    .replace(/\p{M}/gu, "")
    .replace(/(\p{Ll})(\p{Lu})/gu, "$1 $2")
    .toLowerCase()
    .replace(/\P{L}+/gu, " ");
  return PASSWORD.test(words);
}
