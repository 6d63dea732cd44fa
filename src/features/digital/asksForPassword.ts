const PASSWORD_WORDS = /password|passcode|كلم[ةه] (ال)?(مرور|سر)|(رقم|رمز) (ال)?سري/;

/** Whether a field's name or label asks for a password, which must not be stored on the phone. */
export const asksForPassword = (words: string): boolean => PASSWORD_WORDS.test(words.toLowerCase());
