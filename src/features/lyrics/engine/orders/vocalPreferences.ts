/** The instructions to the assistant start with two lines that name the wanted voices. */

interface Choice {
  id: string;
  title: string;
}

export const MUSIC_ASSISTANT_VOICES: readonly Choice[] = [
  { id: "auto", title: "تلقائي" },
  { id: "male", title: "رجالي" },
  { id: "female", title: "نسائي" },
  { id: "duet", title: "دويتو" },
];

export const MUSIC_ASSISTANT_BACKING: readonly Choice[] = [
  { id: "auto", title: "حسب الوصف" },
  { id: "none", title: "بدون مرددين" },
  { id: "men", title: "رجال فقط" },
  { id: "women", title: "نساء فقط" },
  { id: "mixed", title: "رجال ونساء" },
];

export interface VocalPreferences {
  voice: string;
  backing: string;
  /** The user's own text. */
  details: string;
  /** The maximum length of the details, as the two lines also need space. */
  maxDetails: number;
}

const MAX_INSTRUCTIONS_LENGTH = 600;

const oneOf = (choices: readonly Choice[]) => `(${choices.map(({ id }) => id).join("|")})`;
const HEADER = new RegExp(
  `^Lead: ${oneOf(MUSIC_ASSISTANT_VOICES)}\nBacking: ${oneOf(MUSIC_ASSISTANT_BACKING)}(?:\n|$)`,
);

export function assistantPreferences(instructions = ""): VocalPreferences {
  const [header = "", voice = "auto", backing = "auto"] = HEADER.exec(instructions) ?? [];
  return {
    voice,
    backing,
    details: instructions.slice(header.length),
    maxDetails: MAX_INSTRUCTIONS_LENGTH - header.length,
  };
}

/** Null if the voice or the backing is unknown, or the text would be too long. */
export function assistantInstructions(voice: string, details = "", backing: string): string | null {
  const instructions = `Lead: ${voice}\nBacking: ${backing}\n${details}`;
  const isKnown =
    MUSIC_ASSISTANT_VOICES.some(({ id }) => id === voice) &&
    MUSIC_ASSISTANT_BACKING.some(({ id }) => id === backing);
  return isKnown && instructions.length <= MAX_INSTRUCTIONS_LENGTH ? instructions : null;
}
