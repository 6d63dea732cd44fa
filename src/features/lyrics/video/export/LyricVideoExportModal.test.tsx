/*
 * Checks the export dialog in two ways. First it is rendered with a plain controller object, to
 * see which texts and buttons belong to a phase. Then the real hook runs a job that fails, to see
 * that a change of account resets its state.
 */
import { act, fireEvent, render, renderHook, screen } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { LYRIC_VIDEO_DEFAULTS } from "../videoOptions";
import type { LyricVideoExportState } from "./lyricVideoExport";
import { LyricVideoExportModal } from "./LyricVideoExportModal";
import { useLyricVideoExport } from "./useLyricVideoExport";

// The finished video is shown without a real player, which these checks don't need.
jest.mock("../../../ai/shared/controls/SVAiVideoPlayer", () => ({ SVAiVideoPlayer: () => null }));

const actions = {
  cancel: jest.fn(),
  release: jest.fn(),
  retry: jest.fn(),
  save: jest.fn(),
  share: jest.fn(),
};
/**
 * With initial metrics the provider renders its children at once instead of waiting for a native
 * measurement.
 */
const insets = {
  frame: { x: 0, y: 0, width: 360, height: 800 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

const dialog = (state: LyricVideoExportState, canRetry = false) => (
  <SafeAreaProvider initialMetrics={insets}>
    <LyricVideoExportModal controller={{ ...actions, state, canRetry }} />
  </SafeAreaProvider>
);

test("shows the progress and the outcome, each with its buttons", () => {
  // 0.456 is shown as a rounded percentage, 46.
  const { rerender } = render(dialog({ phase: "exporting", progress: 0.456 }));
  expect(screen.getByText("46%")).toBeTruthy();
  fireEvent.click(screen.getByRole("button", { name: "إلغاء" }));
  expect(actions.cancel).toHaveBeenCalledTimes(1);

  // Uses a query that returns null, because the button must be absent unless `canRetry` is true.
  const retryButton = () => screen.queryByRole("button", { name: "إعادة إنتاج الفيديو دون شراء جديد" });
  rerender(dialog({ phase: "failed", error: "توقف الترميز." }));
  expect(retryButton()).toBeNull();
  rerender(dialog({ phase: "failed", error: "توقف الترميز." }, true));
  expect(retryButton()).toBeTruthy();
  // The same button calls `cancel` during an export and `release` after it has ended.
  fireEvent.click(screen.getByRole("button", { name: "إغلاق" }));
  expect(actions.release).toHaveBeenCalledTimes(1);

  const video = { phase: "ready", uri: "https://media.example/a.mp4", bytes: 5000, title: "أ" } as const;
  rerender(dialog({ ...video, localSaved: true }));
  expect(screen.queryByText("احفظ الفيديو قبل الإغلاق")).toBeNull();
  rerender(dialog({ ...video, localSaved: false }));
  expect(screen.getByText("احفظ الفيديو قبل الإغلاق")).toBeTruthy();
});

test("the dialog is closed for another account", async () => {
  const notices: string[] = [];
  const onNotice = (text: string) => void notices.push(text);
  const { result, rerender } = renderHook(({ scope }) => useLyricVideoExport({ scope, onNotice }), {
    initialProps: { scope: "account:1" },
  });
  // Passes the first checks, but a lone bracket leaves no words to show, so the run fails and
  // reports one notice.
  const job = {
    ...LYRIC_VIDEO_DEFAULTS,
    imageUri: "file:///cache/a.jpg",
    audioUrl: "https://media.example/song.mp3",
    words: [{ word: "[", startS: 0, endS: 1 }],
    sourceLyrics: "",
    orderId: "mc_1",
  };
  await act(() => result.current.run(job));
  expect(result.current.state.phase).toBe("failed");
  expect(notices).toHaveLength(1);
  // The failure belongs to the first account, so nothing of it may remain for the second.
  await act(async () => rerender({ scope: "account:2" }));
  expect(result.current.state).toEqual({ phase: "idle" });
});
