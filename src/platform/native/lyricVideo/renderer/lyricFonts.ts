import amiriArabic from "@fontsource/amiri/files/amiri-arabic-700-normal.woff2";
import amiriLatin from "@fontsource/amiri/files/amiri-latin-700-normal.woff2";
import cairoArabic from "@fontsource/cairo/files/cairo-arabic-800-normal.woff2";
import cairoLatin from "@fontsource/cairo/files/cairo-latin-800-normal.woff2";
import lalezarArabic from "@fontsource/lalezar/files/lalezar-arabic-400-normal.woff2";
import lalezarLatin from "@fontsource/lalezar/files/lalezar-latin-400-normal.woff2";
import naskhArabic from "@fontsource/noto-naskh-arabic/files/noto-naskh-arabic-arabic-600-normal.woff2";
import naskhLatin from "@fontsource/noto-naskh-arabic/files/noto-naskh-arabic-latin-600-normal.woff2";
import readexArabic from "@fontsource/readex-pro/files/readex-pro-arabic-300-normal.woff2";
import readexLatin from "@fontsource/readex-pro/files/readex-pro-latin-300-normal.woff2";
import tajawalArabic from "@fontsource/tajawal/files/tajawal-arabic-700-normal.woff2";
import tajawalLatin from "@fontsource/tajawal/files/tajawal-latin-700-normal.woff2";
import { Asset } from "expo-asset";
import type { FontMeasure } from "./lineLayout";
import { newCanvas } from "./newCanvas";

interface Typeface {
  arabic: number;
  latin: number;
  /** The weight of a system font, for letters that neither file has. */
  weight: number;
  /** Makes all fonts look about equally large. */
  scale: number;
}

/** The keys are the look's ids. */
const TYPEFACES: Readonly<Record<string, Typeface>> = {
  modern: { arabic: cairoArabic, latin: cairoLatin, weight: 800, scale: 1 },
  classic: { arabic: amiriArabic, latin: amiriLatin, weight: 700, scale: 1.04 },
  compact: { arabic: tajawalArabic, latin: tajawalLatin, weight: 700, scale: 1.06 },
  heavy: { arabic: lalezarArabic, latin: lalezarLatin, weight: 900, scale: 1.12 },
  light: { arabic: readexArabic, latin: readexLatin, weight: 300, scale: 0.96 },
  naskh: { arabic: naskhArabic, latin: naskhLatin, weight: 600, scale: 1.06 },
};
const FIRST_FONT = "modern";

export interface LyricFont {
  scale: number;
  /** The value of `font` for a canvas. */
  ofSize(pixels: number): string;
}

const loading = new Map<string, Promise<LyricFont>>();

/** Resolves when the font can be used. For an unknown id, it is the first font. */
export function loadFont(id: string): Promise<LyricFont> {
  const typeface = TYPEFACES[id];
  if (!typeface) return loadFont(FIRST_FONT);
  const loaded = loading.get(id) ?? load(id, typeface);
  loading.set(id, loaded);
  loaded.catch(() => loading.delete(id));
  return loaded;
}

async function load(id: string, { arabic, latin, weight, scale }: Typeface): Promise<LyricFont> {
  const families = await Promise.all(
    // The Latin file comes first and provides all other characters: an Arabic file may have only one bracket of a pair.
    [latin, arabic].map(async (file, index) => {
      const family = `video-${id}-${index}`;
      const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`, { weight: "1 1000" });
      document.fonts.add(await face.load());
      return family;
    }),
  );
  const stack = [...families, "sans-serif"].join(", ");
  return { scale, ofSize: (pixels) => `${weight} ${pixels}px ${stack}` };
}

const MEASURED_SIZE = 100;
const ROW_HEIGHT = 1.55;
const BASELINE = 1.06;

export function measureWith(font: LyricFont): FontMeasure {
  const { context } = newCanvas({ width: 1, height: 1 });
  context.font = font.ofSize(MEASURED_SIZE);
  const widthOf = (text: string, rightToLeft: boolean) => {
    context.direction = rightToLeft ? "rtl" : "ltr";
    return context.measureText(text).width / MEASURED_SIZE;
  };
  return { widthOf, space: Math.max(0.26, widthOf(" ", true)), rowHeight: ROW_HEIGHT, baseline: BASELINE };
}
