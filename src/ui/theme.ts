/** Every colour, distance, radius, type style, control size and motion value of the app. Units are points. */

function frozen<T extends object>(table: T): Readonly<T> {
  Object.values(table).forEach((entry: unknown) => {
    if (typeof entry === "object" && entry !== null) frozen(entry);
  });
  return Object.freeze(table);
}

const DARK = {
  canvas: "#070914",
  canvasRaised: "#0B0E1B",
  surface: "#101525",
  surfaceRaised: "#151B2E",
  surfaceInteractive: "#1A2137",
  surfaceSubtle: "#0C1020",
  text: "#F7F8FC",
  textSecondary: "#B7BED1",
  textMuted: "#7F8AA5",
  line: "rgba(183, 194, 222, 0.12)",
  lineStrong: "rgba(183, 194, 222, 0.22)",
  primary: "#7C6CFF",
  primaryStrong: "#6657F4",
  primarySoft: "rgba(124, 108, 255, 0.14)",
  accent: "#A8B2FF",
  success: "#42D69B",
  warning: "#F4BE62",
  danger: "#FF7085",
  info: "#63B8FF",
  overlay: "rgba(2, 4, 12, 0.72)",
  navigation: "rgba(16, 21, 37, 0.94)",
};

export type SVColorRole = keyof typeof DARK;
export type SVPalette = Readonly<Record<SVColorRole, string>>;

const LIGHT: SVPalette = {
  canvas: "#E8EBF3",
  canvasRaised: "#EEF1F7",
  surface: "#F5F6FA",
  surfaceRaised: "#FAFAFD",
  surfaceInteractive: "#DDE2EE",
  surfaceSubtle: "#E9EDF5",
  text: "#0E1422",
  textSecondary: "#2A3550",
  textMuted: "#59647A",
  line: "rgba(31, 41, 66, 0.16)",
  lineStrong: "rgba(31, 41, 66, 0.25)",
  primary: "#5848E5",
  primaryStrong: "#4333CF",
  primarySoft: "rgba(88, 72, 229, 0.16)",
  accent: "#5E4FD8",
  success: "#066C4D",
  warning: "#96550A",
  danger: "#B73249",
  info: "#0F5FAF",
  overlay: "rgba(10, 15, 28, 0.46)",
  navigation: "rgba(245, 246, 250, 0.98)",
};

export const SV_COLOR: Readonly<Record<"dark" | "light", SVPalette>> = frozen({ dark: DARK, light: LIGHT });

/** Text and icons on `primary` and `primaryStrong` fills, in both modes. */
export const ON_FILL = "#FFFFFF";
export const SHADOW = "#000000";

export const SV_SPACE = frozen({
  0: 0,
  1: 4,
  2: 8,
  3: 12,
  4: 16,
  5: 20,
  6: 24,
  7: 28,
  8: 32,
  10: 40,
  12: 48,
  /** The margin of page content at both sides. */
  page: 16,
  /** Between groups of a page. */
  section: 28,
} as const);

export const SV_RADIUS = frozen({ xs: 8, sm: 12, md: 16, lg: 20, xl: 24, xxl: 30, pill: 999 } as const);

export const SV_TYPE = frozen({
  display: { fontSize: 32, lineHeight: 38, fontWeight: "900" },
  hero: { fontSize: 26, lineHeight: 32, fontWeight: "900" },
  title: { fontSize: 20, lineHeight: 26, fontWeight: "900" },
  section: { fontSize: 16, lineHeight: 22, fontWeight: "800" },
  body: { fontSize: 13, lineHeight: 20, fontWeight: "600" },
  label: { fontSize: 11, lineHeight: 16, fontWeight: "800" },
  meta: { fontSize: 10, lineHeight: 15, fontWeight: "700" },
  amount: { fontSize: 28, lineHeight: 34, fontWeight: "900" },
} as const);

export const SV_SIZE = frozen({
  /** The smallest touch target. */
  touch: 44,
  iconControl: 40,
  topBar: 56,
  /** The dock without the bottom inset. */
  navigation: 66,
  field: 52,
  button: 50,
} as const);

/** Durations in milliseconds. */
export const SV_MOTION = frozen({
  pressOpacity: 0.78,
  fast: 140,
  standard: 220,
  slow: 360,
  spring: { damping: 18, stiffness: 220, mass: 0.8 },
} as const);

export const SV_ELEVATION = frozen({
  none: { elevation: 0, shadowOpacity: 0 },
  low: { elevation: 2, shadowOffset: { width: 0, height: 3 }, shadowOpacity: 0.08, shadowRadius: 8 },
  medium: { elevation: 8, shadowOffset: { width: 0, height: 8 }, shadowOpacity: 0.12, shadowRadius: 18 },
} as const);

export interface SVTheme {
  readonly mode: "dark" | "light";
  readonly colors: SVPalette;
  readonly space: typeof SV_SPACE;
  readonly radius: typeof SV_RADIUS;
  readonly type: typeof SV_TYPE;
  readonly size: typeof SV_SIZE;
  readonly motion: typeof SV_MOTION;
  readonly elevation: typeof SV_ELEVATION;
  readonly statusBarStyle: "light-content" | "dark-content";
}

export function getSVTheme(isDarkMode?: boolean): SVTheme {
  const mode = isDarkMode ? "dark" : "light";
  return Object.freeze({
    mode,
    colors: SV_COLOR[mode],
    space: SV_SPACE,
    radius: SV_RADIUS,
    type: SV_TYPE,
    size: SV_SIZE,
    motion: SV_MOTION,
    elevation: SV_ELEVATION,
    statusBarStyle: isDarkMode ? "light-content" : "dark-content",
  });
}

/** For a control that shows its focus in another way. Browsers only respect a width of 0 if the style is solid. */
export const noFocusRing = { outlineStyle: "solid", outlineWidth: 0 } as const;

/** A control that takes no presses now. */
export const faded = { opacity: 0.46 } as const;

/** Makes the style sheet of each mode once, when it is first asked for. Call it at the top of a module. */
export function themedStyles<T>(create: (theme: SVTheme) => T): (isDarkMode?: boolean) => T {
  const sheets: { dark?: T; light?: T } = {};
  return (isDarkMode) => (sheets[isDarkMode ? "dark" : "light"] ??= create(getSVTheme(isDarkMode)));
}
