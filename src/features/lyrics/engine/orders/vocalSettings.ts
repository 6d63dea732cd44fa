/*
 * Derives a voice setting from who leads and who backs, and drops from the list of styles to avoid
 * each entry that names a voice the song uses. Both results rest on the same three flags, so a
 * voice that sings can't also be avoided by one of the listed names.
 */
import { asRecord } from "../../../../lib/values";

const CHORUS = /^(?:choir|chorus|كورال|مرددين|أصوات خلفية|(?:backing|background) (?:vocals|singers))$/;
const MALE = /^(?:male (?:vocals|voice|singers)|صوت رجالي)$/;
const FEMALE = /^(?:female (?:vocals|voice|singers)|صوت نسائي)$/;

/**
 * The song's voice and its styles to avoid. The lyrics were written for certain voices, so these are removed from the
 * styles to avoid.
 */
export function assistantVocalSettings(
  performance: unknown,
  negativeTags = "",
): { voice: "auto" | "male" | "female"; negativeTags: string } {
  const { lead, backing } = asRecord(performance);
  const hasChorus = backing === "men" || backing === "women" || backing === "mixed";
  const hasMale = lead === "male" || lead === "duet" || backing === "men" || backing === "mixed";
  const hasFemale = lead === "female" || lead === "duet" || backing === "women" || backing === "mixed";

  const isWanted = (entry: string) => {
    // Only this copy is normalized: " No male vocals" is tested as "male vocals", while entries
    // that stay keep their own spelling and spaces.
    const tag = entry
      .trim()
      .toLowerCase()
      .replace(/^no\s+/, "");
    return (hasChorus && CHORUS.test(tag)) || (hasMale && MALE.test(tag)) || (hasFemale && FEMALE.test(tag));
  };
  // A male lead with women behind him gives "auto", as both sexes sing; with men or nobody behind
  // him it gives "male".
  return {
    voice: (lead === "male" || lead === "female") && !(hasMale && hasFemale) ? lead : "auto",
    negativeTags: negativeTags
      .split(/[,;،]|\r\n?|\n/)
      .filter((entry) => !isWanted(entry))
      .join(",")
      .trim(),
  };
}
