import { unifySpelling } from "./text";

/** Short words only count as whole words, as a passport and a serial number ("سريال") are no passwords. */
const PASSWORDS = [
  /pass(w|code|phrase|key| )/,
  / (ps?wd?|pin(code)?|(ال)?باس) /,
  /secret/,
  /با?[سص] ?و+رد/,
  /كلم\p{L}* ?(ال)?(مرور|دخول|سر(ك|كم|يه?)? )/u,
  /(رمز|كود)\p{L}* ?(ال)?(مرور|دخول|سري )/u,
  /رقم\p{L}* ?(ال)?(مرور|سري )/u,
];

/** Whether a field's names or labels ask for a password, which must not be stored on the phone. */
export function asksForPassword(...names: unknown[]): boolean {
  const words = unifySpelling(names.join(" "))
    .replace(/\p{M}/gu, "")
    .replace(/(\p{Ll})(\p{Lu})/gu, "$1 $2")
    .toLowerCase()
    .replace(/\P{L}+/gu, " ");
  return PASSWORDS.some((password) => password.test(` ${words} `));
}
