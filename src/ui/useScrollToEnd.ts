import { useEffect, type RefObject } from "react";
import type { ScrollView } from "react-native";

/** Scrolls to the button for the next step, at the end of the form, whenever `news` changes. */
export function useScrollToEnd(form: RefObject<ScrollView | null>, news: unknown): void {
  useEffect(() => {
    if (!news) return undefined;
    // The new content has been laid out by then.
    const timer = setTimeout(() => form.current?.scrollToEnd({ animated: true }), 180);
    return () => clearTimeout(timer);
  }, [form, news]);
}
