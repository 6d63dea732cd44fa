export const AUTH_MODES = { LOGIN: "login", REGISTER: "register", PASSWORD_RESET: "password_reset" } as const;
export type SignInMode = (typeof AUTH_MODES)[keyof typeof AUTH_MODES];

/** What an administrator is asked to approve. */
export const SMS_PURPOSES = {
  SIGNUP: "signup",
  PASSWORD_RESET: "password_reset",
  DEVICE_APPROVAL: "device_approval",
} as const;
export type SmsPurpose = (typeof SMS_PURPOSES)[keyof typeof SMS_PURPOSES];

export type AuthCountry = "ye" | "sa";

export const AUTH_COUNTRIES: readonly { key: AuthCountry; label: string; dialCode: string; flag: string }[] =
  [
    { key: "ye", label: "اليمن", dialCode: "+967", flag: "🇾🇪" },
    { key: "sa", label: "السعودية", dialCode: "+966", flag: "🇸🇦" },
  ];

export const REGION_OPTIONS = [
  { key: "south", title: "الجنوب" },
  { key: "north", title: "الشمال" },
] as const;

/** Set once the sign-in screen has been opened on this phone. */
export const AUTH_FIRST_OPEN_SEEN_KEY = "@sarvo_auth_first_open_seen_v1";
