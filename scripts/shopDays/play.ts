import type { Locator, Page } from "@playwright/test";
import { button, goHome, plain, type Phone } from "./phone";
import type { Answer, Step } from "./plan";
import type { EarlierOrder, Sale, Verdict } from "./services/service";

/** What an agent saw and answered while an order was placed. */
export interface Played {
  questions: Question[];
  /** The outcome on the screen; null if the agent left before it came. */
  verdict: Verdict | "cancelled" | null;
  /** The text of the outcome. */
  shown: string;
}

interface Outcome {
  verdict: Verdict;
  shown: string;
}

interface Question {
  title: string;
  text: string;
  answer: Answer;
}

const OUTCOME_WAIT_MS = 30_000;
/** For an outcome that appears although the agent went back. */
const LATE_OUTCOME_WAIT_MS = 9000;
/** A new outcome ignores presses for 0.6 s, and is read by then. */
const READING_MS = 900;

export const OPEN_ORDER_QUESTION = "طلب سابق لم تتأكد نتيجته";
/** The titles of questions, and the buttons by which the agent answers them. */
const QUESTIONS: Record<string, Partial<Record<Answer, RegExp>>> = {
  [OPEN_ORDER_QUESTION]: { resume: /^متابعة السابق/, new: /^عملية جديدة$/ },
  "طلب سابق مماثل": { new: /^عملية جديدة$/ },
  "تنبيه تكرار": { new: /^تنفيذ جديد$/ },
};
/** These alerts come with an outcome that is on the screen, too. */
const NOTES = ["تم تأكيد الطلب السابق"];

/** Opens the form, fills it in and waits for the press that pays, unless the app speaks of the same earlier order. */
export async function enter(phone: Phone, { sale, staysInForm }: Step): Promise<EarlierOrder | void> {
  const { page } = phone;
  const { service } = sale;
  if (staysInForm && phone.form === service) {
    const dismiss = page.getByRole("button", { name: "تم", exact: true }).filter({ visible: true });
    if (await dismiss.isVisible()) await dismiss.click();
  } else {
    await goHome(phone);
    await service.open(page, sale);
  }
  phone.form = null;
  const earlier = await service.fill(page, sale);
  if (earlier) return earlier;
  await service.payButton(page).click({ trial: true });
}

export async function pay(phone: Phone, step: Step): Promise<Played> {
  const { page } = phone;
  const { sale, secondPressMs, leaves } = step;
  await pressAt(page, sale.service.payButton(page), secondPressMs);
  if (leaves === "reload") {
    await page.waitForTimeout(150);
    await page.reload();
    return { questions: [], verdict: null, shown: "" };
  }
  if (leaves === "back") await page.keyboard.press("Escape");
  let played = await follow(page, step, leaves ? LATE_OUTCOME_WAIT_MS : OUTCOME_WAIT_MS);
  const retry = button(page, "إعادة المحاولة");
  if (step.triesAgain && played.verdict === "open" && (await retry.isVisible())) {
    await retry.click();
    const again = await follow(page, step, OUTCOME_WAIT_MS);
    played = { ...again, questions: [...played.questions, ...again.questions] };
  }
  // After a cancelled question, the confirmation still covers the form.
  const isOver = played.verdict !== null && played.verdict !== "cancelled";
  if (!leaves && isOver && sale.service.hasLastingForm) phone.form = sale.service;
  return played;
}

async function pressAt(page: Page, button: Locator, secondPressMs: number): Promise<void> {
  const { x, y, width, height } = (await button.boundingBox())!;
  const press = () => page.mouse.click(x + width / 2, y + height / 2);
  await press();
  if (!secondPressMs) return;
  await page.waitForTimeout(secondPressMs);
  await press();
}

/** Answers questions until the outcome is there. */
async function follow(page: Page, { sale, answers }: Step, waitMs: number): Promise<Played> {
  const questions: Question[] = [];
  const end = Date.now() + waitMs;
  let lastOutcome: Outcome | null = null;
  while (Date.now() < end) {
    const alert = await readAlert(page);
    const known = alert && QUESTIONS[alert.title];
    if (known) {
      const answer = possibleAnswer(known, answers[Math.min(questions.length, answers.length - 1)]!);
      questions.push({ ...alert, answer });
      await pressInAlert(page, known[answer] ?? /^(إلغاء|رجوع)$/);
      if (answer === "cancel") return { questions, verdict: "cancelled", shown: "" };
    } else if (alert) {
      await page.waitForTimeout(READING_MS);
      await pressInAlert(page, /./);
      const verdict = sale.service.alerts?.[alert.title];
      if (verdict) return { questions, verdict, shown: alert.text };
      if (!NOTES.includes(alert.title)) throw new Error(`Unknown alert: ${alert.text}`);
    } else {
      const outcome = await readOutcome(page, sale);
      // An alert may follow, and the screen may be half drawn.
      if (outcome && outcome.verdict === lastOutcome?.verdict) return { questions, ...outcome };
      lastOutcome = outcome;
      await page.waitForTimeout(outcome ? READING_MS : 100);
    }
  }
  return { questions, verdict: null, shown: "" };
}

const possibleAnswer = (known: object, wanted: Answer): Answer => (wanted in known ? wanted : "cancel");

async function readAlert(page: Page): Promise<{ title: string; text: string } | null> {
  const alert = page.getByRole("alertdialog").last();
  if (!(await alert.isVisible())) return null;
  const text = await alert.innerText({ timeout: 1000 }).catch(() => "");
  return text ? { title: plain(text.split("\n")[0]!), text: plain(text) } : null;
}

const pressInAlert = (page: Page, name: RegExp) =>
  page.getByRole("alertdialog").last().getByRole("button", { name }).first().click();

async function readOutcome(page: Page, sale: Sale): Promise<Outcome | null> {
  for (const [sign, verdict] of sale.service.outcomes(page, sale)) {
    const seen = sign.filter({ visible: true }).first();
    if (!(await seen.isVisible())) continue;
    const shown = await seen.innerText({ timeout: 1000 }).catch(() => "");
    return { verdict, shown: plain(shown) };
  }
  return null;
}
