/*
 * Lists earlier orders in the sequence that `results` has, and opens one when its row is pressed.
 * Rows don't depend on the loading state: those already there stay visible during a reload, or
 * below the notice after an error. While a task runs, rows can't be pressed.
 */
import { formatDateTime } from "../../../../lib/dates";
import { SVListRow, SVNotice, SVSurface, SVText } from "../../../../ui";
import { textOf } from "../../engine";
import type { MusicAssistant } from "../useAiMusicAssistant";

/** Every result that was paid for, to read, copy and apply later. */
export function ResultList({ assistant }: { assistant: MusicAssistant }) {
  const { results, resultsState, loadResults, openResult, busy } = assistant;
  // Without this, a loaded but empty list would leave the heading alone on the screen. While
  // loading or after an error the heading stays, as a notice follows it.
  if (resultsState === "ready" && !results.length) return null;
  return (
    <>
      <SVText type="section" role="heading">
        سجل عمليات المساعد
      </SVText>
      {resultsState === "error" ? (
        <SVNotice tone="warning" text="تعذّر تحميل النتائج السابقة." onRetry={() => void loadResults()} />
      ) : null}
      {resultsState === "loading" && !results.length ? (
        <SVNotice isBusy plain text="جارٍ تحميل النتائج السابقة" />
      ) : null}
      {results.length ? (
        <SVSurface variant="subtle" bordered radius="md">
          {results.map((order, index) => (
            <SVListRow
              key={order.orderId}
              icon="document-text-outline"
              title={firstSungLine(order.originalLyrics)}
              subtitle={formatDateTime(order.createdAt)}
              divider={index < results.length - 1}
              onPress={busy ? undefined : () => openResult(order)}
            />
          ))}
        </SVSurface>
      ) : null}
    </>
  );
}

/**
 * Blank lines and lines that start with "[" are skipped, as labels would make poor titles.
 * "[Verse]", an empty line and "يا ليل" give "يا ليل"; lyrics with nothing but labels get the
 * fallback title.
 */
const firstSungLine = (lyrics: unknown): string =>
  textOf(lyrics)
    .split(/\r?\n/)
    .map((line) => line.trim())
    .find((line) => line && !line.startsWith("[")) ?? "كلمات محسّنة";
