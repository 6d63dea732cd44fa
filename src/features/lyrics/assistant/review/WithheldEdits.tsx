/*
 * Draws one checkbox row per withheld edit and hands the caller a new list of picked ids on each
 * press. Two readings of the same result meet here by id: withheldEdits gives the rows with their
 * titles and reasons, and availableRejectedReviewEdits decides which of them can be picked. The
 * caller holds the picks, so a row changes only after `picked` comes back.
 */
import { StyleSheet } from "react-native";
import { faded, makeStyles, SVPressable, SVText } from "../../../../ui";
import { type AssistantResult, availableRejectedReviewEdits } from "../../engine";
import { truncationNote, withheldEdits } from "./reviewTexts";

interface WithheldEditsProps {
  result: AssistantResult;
  /** The ids of the picked edits. */
  picked: readonly string[];
  /**
   * Receives the whole new selection, not just the change.
   */
  onPick: (picked: string[]) => void;
}

/** Lists the edits that the assistant has withheld. The user can pick those that the app can verify. */
export function WithheldEdits({ result, picked, onPick }: WithheldEditsProps) {
  const styles = useStyles();
  const offered = availableRejectedReviewEdits(result);
  const note = truncationNote(result);

  /** Picking an edit drops the other edits of the same word. */
  function toggle(id: string): void {
    const anchor = offered.find((edit) => edit.id === id)?.anchor;
    // If manual:0 and manual:1 are for the same word and manual:0 is picked, pressing manual:1
    // gives ["manual:1"], and pressing it again gives []. Picked ids that are no longer offered
    // drop out too, as the list is rebuilt from `offered`.
    const others = offered.filter((edit) => edit.anchor !== anchor && picked.includes(edit.id));
    onPick([...others.map((edit) => edit.id), ...(picked.includes(id) ? [] : [id])]);
  }

  return (
    <>
      <SVText color="textSecondary">
        يمكنك اختيار التصحيحات القابلة للتحقق، حتى لو لم يعتمدها المساعد. لا يُطبّق شيء دون ضغط تطبيق التحسين.
      </SVText>
      {withheldEdits(result).map(({ id, title, reason }) => {
        const isOffered = offered.some((edit) => edit.id === id);
        // A picked id whose edit isn't offered is still shown as unpicked.
        const isPicked = isOffered && picked.includes(id);
        return (
          <SVPressable
            key={id}
            role="checkbox"
            aria-checked={isPicked}
            disabled={!isOffered}
            onPress={() => toggle(id)}
            style={[styles.edit, isPicked && styles.picked, !isOffered && faded]}
          >
            <SVText style={styles.title}>{`${isPicked ? "☑" : "☐"} ${title}`}</SVText>
            <SVText type="label" color="textMuted">
              {reason}
            </SVText>
            {isOffered ? null : (
              <SVText type="label" color="textMuted">
                غير قابل للاعتماد الآلي؛ يمكنك تعديل الكلمات الأصلية يدويًا.
              </SVText>
            )}
          </SVPressable>
        );
      })}
      {note ? (
        <SVText type="label" color="textMuted">
          {note}
        </SVText>
      ) : null}
    </>
  );
}

const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    edit: {
      minHeight: size.touch,
      gap: space[1],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
    },
    picked: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    title: { fontSize: 14, fontWeight: "800" },
  }),
);
