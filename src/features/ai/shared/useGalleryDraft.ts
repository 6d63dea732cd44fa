import { useEffect, useEffectEvent } from "react";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { serialByKey } from "../../../lib/serialQueue";
import { isRecord, type Values } from "../../../lib/values";
import type { AccountScope } from "../../../services/session/accountScope";
import { createFormDraft } from "./formDraft";

export interface EnteredForm {
  scope: AccountScope;
  /** The name of the form. */
  form: string;
  /** What was typed and chosen. Pictures can't be brought back. */
  entered: Values;
  /** Fills the form with earlier entries, unless something has been typed since. */
  bringBack: (earlier: Values) => void;
}

/** Reads and writes one form's draft in the order of the calls. */
function draftOf(scope: AccountScope, form: string) {
  const draft = createFormDraft(scope, form);
  const inTurn = <Result>(task: () => Promise<Result>) => serialByKey(`gallery-draft:${scope}:${form}`, task);
  return {
    keep: (entered: Values) => inTurn(() => draft.keep(entered)),
    forget: () => inTurn(() => draft.keep(null)),
    /** Passes the draft to `use` and deletes it, if there is one and the form is still open. */
    take: (isOpen: () => boolean, use: (earlier: Values) => void) =>
      inTurn(async () => {
        const earlier = await draft.read();
        if (!isRecord(earlier) || !isOpen()) return;
        use(earlier);
        await draft.keep(null);
      }),
  };
}

/**
 * Stores a form while the gallery is open, because Android often ends the app meanwhile. The entries are back when the form
 * is next opened. Returns a function that opens the gallery.
 */
export function useGalleryDraft({ scope, form, entered, bringBack }: EnteredForm) {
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
    void draft.keep(entered);
    try {
      return await open();
    } finally {
      // If Android has drawn the screen again, its new form gets the entries.
      if (isStillHere()) void draft.forget();
    }
  };
}
