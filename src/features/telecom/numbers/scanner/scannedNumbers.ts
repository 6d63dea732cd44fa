/*
 * Finds candidate phone numbers in text, scores each by how it was written, and sorts them best
 * first. Each line is matched against rules for neighbouring groups of digits and against the
 * general phone search; every find passes through pushCandidate, which validates it and keeps the
 * best score per number in a map made for that one extraction. The scores only rank: a low one
 * still counts as a match, so two numbers lead to a choice by the user.
 */
import { lastNineDigits, toLatinDigits } from "../../../../lib/text";
import { PHONE_PREFIXES } from "../../../../services/telecom/operators";
import { extractYemeniPhonesFromText } from "../phoneText";

/** Finds phone numbers in scanned text that also has prices, sizes and periods. */

export const TELECOM_OCR_ALLOWED_PREFIXES = PHONE_PREFIXES;

export interface PhoneCandidate {
  phone: string;
  /** The line on which it was found. */
  source: string;
  /** The rule that found it. */
  method: string;
  score: number;
}

interface LineRule {
  name: string;
  /** The lengths of the neighbouring groups of digits; "code" stands for the country code. */
  groups: readonly (number | "code" | "any")[];
  score: number;
  /** Neighbouring prices and sizes could form such a number by chance. */
  isDoubtedNearUnits: boolean;
}

/**
 * Several rules may find the same number, and the highest score stays: "+967 771234567" fits the
 * single token for 200 and the country code with nine digits for 212, so it gets 212.
 */
const LINE_RULES: readonly LineRule[] = [
  { name: "line:single-token", groups: ["any"], score: 200, isDoubtedNearUnits: false },
  { name: "line:3x3-natural", groups: [3, 3, 3], score: 190, isDoubtedNearUnits: true },
  { name: "line:2-3-4-natural", groups: [2, 3, 4], score: 184, isDoubtedNearUnits: true },
  { name: "line:country-first-3x3", groups: ["code", 3, 3, 3], score: 220, isDoubtedNearUnits: true },
  { name: "line:country-first-2-3-4", groups: ["code", 2, 3, 4], score: 214, isDoubtedNearUnits: true },
  { name: "line:country-plus-9", groups: ["code", 9], score: 212, isDoubtedNearUnits: false },
];
const ISOLATED_GROUP: LineRule = {
  name: "isolated-group",
  groups: ["any"],
  score: 100,
  isDoubtedNearUnits: false,
};

/** Numbers that also count in any other text. */
const WRITTEN_NUMBER: LineRule = {
  name: "line:written-number",
  groups: ["any"],
  score: 150,
  isDoubtedNearUnits: true,
};

/**
 * Less than the lowest doubted score, 150, so a doubted number drops in rank but is never lost.
 */
const UNIT_PENALTY = 90;
/**
 * The Latin units need a word boundary on both sides: "500 MB" has a unit, while "500MB" doesn't,
 * as digits and letters are both word characters.
 */
const UNIT =
  /\b(?:MB|GB|KB|SMS|MIN|MINUTE|HOUR|DAY)\b|ميجا|جيجا|دقيقة|دقائق|ساعة|ساعات|يوم|أيام|رصيد|باقة|باقات|صلاحية|ريال|وحدة|وحدات|مجانا|%/i;
/**
 * Such a word on the line cancels the doubt that a unit raises.
 */
const PHONE_WORD = /رقم|هاتف|جوال|موبايل|اتصل|phone|mobile|tel|number/i;

/**
 * Nine digits without a country code, starting with a known prefix of two digits.
 */
export function isValidTelecomOcrPhone(phone: string): boolean {
  return /^\d{9}$/.test(phone) && TELECOM_OCR_ALLOWED_PREFIXES.includes(phone.slice(0, 2));
}

/** The digits with and without the country code, which may have been read twice. */
function stripYemenCountryCodeVariants(digits: string): string[] {
  const strip = (variant: string) => [variant, variant.replace(/^00967/, ""), variant.replace(/^967/, "")];
  // Stripping the results once more handles a doubled code: 967967771234567 becomes 967771234567
  // and then 771234567. The variants that are still too long are rejected later by the validation.
  return strip(digits).flatMap(strip);
}

type Candidates = Map<string, PhoneCandidate>;

function pushCandidate(candidates: Candidates, phone: string, source: string, rule: LineRule): void {
  if (!isValidTelecomOcrPhone(phone)) return;
  const isDoubted = rule.isDoubtedNearUnits && UNIT.test(source) && !PHONE_WORD.test(source);
  const score = isDoubted ? rule.score - UNIT_PENALTY : rule.score;
  // On an equal score the first find stays, with its source and method.
  if (score <= (candidates.get(phone)?.score ?? 0)) return;
  candidates.set(phone, { phone, source: source.slice(0, 160), method: `${rule.name}:exact-9`, score });
}

function collectContinuousDigitCandidate(
  candidates: Candidates,
  digits: string,
  source: string,
  rule: LineRule,
): void {
  for (const phone of stripYemenCountryCodeVariants(digits)) pushCandidate(candidates, phone, source, rule);
}

/**
 * The country code must be a group of its own; one written together with the number is stripped
 * later instead.
 */
function fits(group: string, expected: LineRule["groups"][number] | undefined): boolean {
  if (expected === "any") return true;
  return expected === "code" ? group === "967" || group === "00967" : group.length === expected;
}

function collectGroupedPhoneCandidates(candidates: Candidates, line: string): void {
  const groups = line.match(/\d+/g) ?? [];
  for (const rule of LINE_RULES) {
    groups.forEach((_, start) => {
      // Near the end of the line the window is shorter than the rule. The length check below is
      // needed, as a short window could fit the first part of a rule.
      const window = groups.slice(start, start + rule.groups.length);
      const isMatch =
        window.length === rule.groups.length && window.every((group, i) => fits(group, rule.groups[i]));
      if (isMatch) collectContinuousDigitCandidate(candidates, window.join(""), line, rule);
    });
  }
}

interface ExtractedPhones {
  /** The best number, or empty. */
  phone: string;
  /** Best first. */
  matches: PhoneCandidate[];
  rawText: string;
}

export function extractTelecomOcrPhonesFromText(rawText: string): ExtractedPhones {
  const candidates: Candidates = new Map();
  // \d matches only Latin digits, so Arabic ones are converted first. The rawText that is returned
  // stays as it was read.
  const latinText = toLatinDigits(rawText);
  // Line by line, so that digits from two lines are never joined into one number.
  for (const line of latinText.split(/\r?\n/).map((written) => written.trim())) {
    collectGroupedPhoneCandidates(candidates, line);
    for (const phone of extractYemeniPhonesFromText(line))
      pushCandidate(candidates, phone, line, WRITTEN_NUMBER);
  }
  for (const group of latinText.match(/\d+/g) ?? []) {
    collectContinuousDigitCandidate(candidates, group, group, ISOLATED_GROUP);
  }

  const matches = [...candidates.values()].sort(
    (a, b) => b.score - a.score || Number(a.phone) - Number(b.phone),
  );
  // The phone is filled in even when there are several matches, so callers must look at matches
  // before they trust it.
  return { phone: matches[0]?.phone ?? "", matches, rawText };
}

/** The result of a scan: one number, several to choose from, or none and the reason. */
export interface NumberScanResult {
  ok: boolean;
  /** The user closed the scanner. */
  cancelled: boolean;
  /**
   * Empty only on success.
   */
  errorCode: string;
  message: string;
  phone: string;
  matches: PhoneCandidate[];
  rawText: string;
  durationMs: number;
  source: "live-scanner";
}

export function getTelecomOcrDisplayPhones({ matches }: Pick<NumberScanResult, "matches">): string[] {
  // Validated and made unique once more after the cut to nine digits, so the picker offers each
  // number once.
  const phones = matches.map(({ phone }) => lastNineDigits(phone));
  return [...new Set(phones.filter(isValidTelecomOcrPhone))];
}

export function shouldShowTelecomOcrPicker(result: Pick<NumberScanResult, "matches">): boolean {
  return getTelecomOcrDisplayPhones(result).length > 1;
}
