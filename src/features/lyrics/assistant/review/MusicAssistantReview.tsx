/*
 * Shows one result in tabs and hands the ids of the picked withheld edits to `onApply`; the song
 * itself isn't changed here. `reviewTabs` derives the tabs from `preview`, and the component
 * stores just the selected tab and the picked ids. Both are matched against the current `preview`
 * on each render, so stale values do no harm. The tab then decides which notes appear and whether
 * `WithheldEdits` or `TabContent` fills the reader.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { makeStyles, row, SVButton, SVCopyValue, SVNotice, SVText } from "../../../../ui";
import { type AssistantResult, availableRejectedReviewEdits } from "../../engine";
import { MusicAssistantDocument } from "./MusicAssistantDocument";
import {
  missingDetailsNote,
  reviewDetails,
  reviewStatus,
  type ReviewTab,
  type ReviewTabKey,
  reviewTabs,
} from "./reviewTexts";
import { ReviewTabStrip } from "./ReviewTabStrip";
import { WithheldEdits } from "./WithheldEdits";

interface MusicAssistantReviewProps {
  /** The result with the lyrics that it was made for. */
  preview: AssistantResult;
  /** Called with the ids of the withheld edits that were picked. */
  onApply: (editIds: string[]) => void;
  /** Applying the result keeps the song's style. */
  preserveStyle?: boolean;
  /** Why the result can't be applied, only read; empty if it can. */
  problem?: string;
  /** Disables the button that applies the result. */
  busy?: boolean;
  /** A message about the result or the last attempt to apply it. */
  notice?: string;
  /** Shown above the result, and scrolls with it. */
  children?: ReactNode;
}

/**
 * Finds a line that starts, after optional spaces, with "[" and a Latin letter: "[Verse]" matches,
 * "[1]" doesn't. The `m` flag makes `^` match at every line, not just the first. Without a `g`
 * flag, `test` keeps no position between calls, so the constant can be shared.
 */
const LABEL_LINE = /^\s*\[[A-Za-z]/m;

/** Shows a paid result to read, compare and copy. The song doesn't change until the user applies the result. */
export function MusicAssistantReview({
  preview,
  onApply,
  preserveStyle = false,
  problem = "",
  busy = false,
  notice = "",
  children,
}: MusicAssistantReviewProps) {
  const styles = useStyles();
  const [selected, setSelected] = useState<ReviewTabKey>("after");
  const [picked, setPicked] = useState<string[]>([]);
  const scrollView = useRef<ScrollView>(null);
  // The notice stands at the top of the scrolled content, where a user who has read down to the
  // end wouldn't see it. Clearing the notice leaves the position alone.
  useEffect(() => {
    if (notice) scrollView.current?.scrollTo({ y: 0 });
  }, [notice]);
  const tabs = reviewTabs(preview, preserveStyle);
  // A selected tab that this result doesn't have falls back to the first one. `selected` itself
  // stays unchanged, so the choice returns if the tab does.
  const tab = tabs.find(({ key }) => key === selected) ?? tabs[0];
  const offered = availableRejectedReviewEdits(preview);
  // Drops ids that are no longer offered. If "a" and "b" were picked and only "b" is still
  // offered, the button counts one edit and `onApply` gets just "b".
  const picks = picked.filter((id) => offered.some((edit) => edit.id === id));
  // Must stay below the hooks, as React needs the same hooks to run on each render.
  if (!tab) return null;

  // The apply button stands outside the `ScrollView`, so it stays in view however long the lyrics
  // are; a `problem` removes it altogether. The reader has the tab as its key, so changing tabs
  // mounts it anew and closes opened review details.
  return (
    <View style={styles.review}>
      <ScrollView ref={scrollView} contentContainerStyle={styles.content}>
        {children}
        {notice ? <SVNotice tone="warning" text={notice} /> : null}
        {problem ? <SVNotice text={problem} /> : null}
        <ReviewTabStrip tabs={tabs} selected={tab.key} onSelect={setSelected} />
        <View style={styles.head}>
          <SVText type="section" role="heading" style={styles.heading}>
            {tab.heading}
          </SVText>
          <SVCopyValue value={tab.value} label={tab.heading} iconOnly />
        </View>
        <View key={tab.key} style={styles.reader}>
          <ReviewNotes preview={preview} tab={tab.key} />
          {tab.key === "rejected" ? (
            <WithheldEdits result={preview} picked={picks} onPick={setPicked} />
          ) : (
            <TabContent tab={tab} />
          )}
          <ReviewDetails details={reviewDetails(preview)} />
        </View>
        {problem ? null : (
          <SVText type="label" color="textMuted">
            قارن النتيجة بالأصل والتعديلات؛ لن تتغير كلماتك حتى تضغط تطبيق التحسين.
          </SVText>
        )}
      </ScrollView>
      {problem ? null : (
        <SVButton
          icon="checkmark-circle"
          title={picks.length ? `تطبيق التحسين + ${picks.length} تصحيح يدوي` : "تطبيق التحسين"}
          label={preserveStyle ? "تطبيق الكلمات على الأغنية" : "تطبيق الكلمات والنمط على الأغنية"}
          mustHaveSeen
          loading={busy}
          onPress={() => onApply(picks)}
        />
      )}
    </View>
  );
}

function ReviewNotes({ preview, tab }: { preview: AssistantResult; tab: ReviewTabKey }) {
  // The status concerns the edited lyrics, so it is left out on tabs such as "before" and "style".
  const status = tab === "after" || tab === "changes" || tab === "rejected" ? reviewStatus(preview) : "";
  const missing = tab === "after" ? missingDetailsNote(preview) : "";
  // Empty texts are filtered out, so no blank notice appears. The text is also the key, so the two
  // notes must differ.
  return [status, missing].filter(Boolean).map((note) => <SVNotice key={note} text={note} plain />);
}

function TabContent({ tab }: { tab: ReviewTab }) {
  const styles = useStyles();
  const isLyrics = tab.key === "after" || tab.key === "before";
  // Only lyrics with at least one label need the split into chips. Other lyrics continue below as
  // one text of the same size.
  if (isLyrics && LABEL_LINE.test(tab.value)) {
    return <MusicAssistantDocument value={tab.value} />;
  }
  // These two tabs are set from left to right, unlike the lyrics and the other texts, which are
  // aligned to the right.
  const isLatin = tab.key === "style" || tab.key === "negative";
  return (
    <SVText
      selectable
      ltr={isLatin}
      align={isLatin ? "left" : "right"}
      style={isLyrics ? styles.lyrics : styles.text}
    >
      {tab.value}
    </SVText>
  );
}

/**
 * Starts closed, and renders nothing, not even the button, if there are no details.
 */
function ReviewDetails({ details }: { details: readonly string[] }) {
  const [isOpen, setOpen] = useState(false);
  if (!details.length) return null;
  return (
    <>
      <SVButton
        variant="ghost"
        compact
        icon={isOpen ? "chevron-up" : "chevron-down"}
        title="تفاصيل المراجعة"
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen
        ? details.map((detail, index) => (
            <SVText key={index} color="textSecondary">
              {detail}
            </SVText>
          ))
        : null}
    </>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    review: { flex: 1, gap: space[2] },
    head: { ...row, gap: space[2] },
    heading: { flex: 1 },
    reader: {
      gap: space[3],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    content: { gap: space[2], paddingBottom: space[2] },
    lyrics: { fontSize: 16, lineHeight: 30 },
    text: { fontSize: 14, lineHeight: 26 },
  }),
);
