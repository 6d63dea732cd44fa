import { useEffect, useEffectEvent } from "react";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { serialByKey } from "../../../lib/serialQueue";
import { isRecord, type Values } from "../../../lib/values";
import type { AccountScope } from "../../../services/session/accountScope";
import { createFormDraft } from "./formDraft";

export interface TypedWords {
  scope: AccountScope;
  /** The name of the form. */
  form: string;
  words: Readonly<Record<string, string>>;
  /** Puts earlier words into the fields that are empty. */
  bringBack: (words: Values) => void;
}

/** Reads and writes one form's draft in the order of the calls. */
function draftOf(scope: AccountScope, form: string) {
  const draft = createFormDraft(scope, form);
  const inTurn = <Result>(task: () => Promise<Result>) => serialByKey(`gallery-draft:${scope}:${form}`, task);
  return {
    keep: (words: Values) => inTurn(() => draft.keep(words)),
    forget: () => inTurn(() => draft.keep(null)),
    /** Passes the draft to `use` and deletes it, if there is one and the form is still open. */
    take: (isOpen: () => boolean, use: (words: Values) => void) =>
      inTurn(async () => {
        const words = await draft.read();
        if (!isRecord(words) || !isOpen()) return;
        use(words);
        await draft.keep(null);
      }),
  };
}

/**
 * Stores what was typed into a form while the gallery is open, because Android often ends the app meanwhile. The words are
 * back when the form is next opened. Returns a function that opens the gallery.
 */
export function useGalleryDraft({ scope, form, words, bringBack }: TypedWords) {
  const capture = useOwnerCapture();
  const restore = useEffectEvent(bringBack);

  useEffect(() => {
    let isOpen = true;
    void draftOf(scope, form).take(
      () => isOpen,
      (earlier) => restore(earlier),
    );
    return () => {
      isOpen = false;
    };
  }, [scope, form]);

  return async function inGallery<Result>(open: () => Promise<Result>): Promise<Result> {
    const isStillHere = capture();
    const draft = draftOf(scope, form);
    void draft.keep(words);
    try {
      return await open();
    } finally {
      // If Android has drawn the screen again, its new form gets the words.
      if (isStillHere()) void draft.forget();
    }
  };
}
