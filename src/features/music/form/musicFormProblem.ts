/*
 * Derives the entered values and the limits for the open form first, then lists every rule as a
 * pair of a flag and its message, and returns the message of the first pair whose flag is set. All
 * flags are computed before the search starts, so each condition has to cope with a missing
 * recording, an unset weight or an unreadable number. The order of the list decides what the user
 * is told when several rules are broken at once.
 */
import { positiveNumber } from "../../../lib/numbers";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { formatPlaybackTime } from "../replies/formats";
import type { MusicSourceAudio } from "../source/musicSource";
import { musicFormLimits } from "./formLimits";
import { isComposition, type MusicForm } from "./musicForm";

/** A measured length can be slightly longer than the real one. */
const MEASURING_SECONDS = 0.5;

/** Returns a message about the first rule that the form breaks, or an empty text if it can be priced. */
export function musicFormProblem(
  form: MusicForm,
  audio: MusicSourceAudio | null,
  catalog: MusicCoverCatalog | null,
): string {
  const limits = musicFormLimits(form, catalog);
  const composes = isComposition(form);
  const isVocal = form.mode === "vocal";
  // Title and style are measured trimmed, as the request sends them. Spaces alone therefore count
  // as no title.
  const title = form.title.trim();
  const style = form.stylePrompt.trim();
  // A composition counts as 0 seconds, so a recording that is still selected for a cover can't
  // break the length rule.
  const sourceSeconds = composes ? 0 : positiveNumber(audio?.duration);
  // Generated recordings are exempt, as their length isn't always known. This is also true for a
  // cover without a recording, but that rule stands earlier in the list, so its message wins.
  const isUnmeasured = !composes && audio?.kind !== "generated" && !sourceSeconds;
  const { durationMinSeconds: shortest, durationMaxSeconds: longest, sourceMaxSeconds } = limits;
  // "abc" becomes NaN and "2.5" isn't whole, so both fail. The result only counts in the "custom"
  // mode.
  const isLengthAllowed = isWholeBetween(Number(form.duration), shortest, longest);

  // Lyrics are measured untrimmed because they are sent that way. The weight test negates the
  // allowed range instead of testing for values outside it, so NaN is refused just like 1.2, while
  // null means unset and passes.
  const rules: readonly [isBroken: boolean, message: string][] = [
    [!composes && !audio, "اختر ملفًا صوتيًا أولًا."],
    [composes && !(title && style), "أدخل عنوان الأغنية ونمطها أولًا."],
    [!isVocal && form.mode !== "instrumental", "اختر نوع كوفر صالح."],
    [isUnmeasured, "تعذر التحقق من مدة الملف الصوتي. أعد اختياره."],
    [
      sourceSeconds > sourceMaxSeconds + MEASURING_SECONDS,
      `مدة الملف تتجاوز الحد المسموح (${formatPlaybackTime(sourceMaxSeconds)}).`,
    ],
    [title.length > limits.titleChars, `العنوان يتجاوز ${limits.titleChars} حرفًا.`],
    [style.length > limits.styleChars, `وصف النمط يتجاوز ${limits.styleChars} حرفًا.`],
    [
      form.negativeTags.trim().length > limits.negativeTagsChars,
      `استبعاد الأنماط لا يقبل أكثر من ${limits.negativeTagsChars} حرف.`,
    ],
    [isVocal && !form.lyrics.trim(), "أدخل كلمات الأغنية قبل إنشاء الكوفر."],
    [isVocal && form.lyrics.length > limits.lyricsChars, `الكلمات تتجاوز ${limits.lyricsChars} حرفًا.`],
    [!limits.models.some((model) => model === form.model), "محرك التوليد المحدد غير متاح حاليًا."],
    [
      form.durationMode === "custom" && !isLengthAllowed,
      `مدة النتيجة يجب أن تكون بين ${shortest} و${longest} ثانية.`,
    ],
    ...[
      { label: "الحفاظ على الأصل", weight: form.audioWeight },
      { label: "الالتزام بالنمط", weight: form.styleWeight },
      { label: "الإبداع والتجريب", weight: form.weirdnessConstraint },
    ].map(({ label, weight }): [boolean, string] => [
      weight !== null && !(weight >= 0 && weight <= 1),
      `${label} يجب أن يكون بين 0 و100%.`,
    ]),
  ];
  return rules.find(([isBroken]) => isBroken)?.[1] ?? "";
}

const isWholeBetween = (value: number, min: number, max: number) =>
  Number.isInteger(value) && value >= min && value <= max;
