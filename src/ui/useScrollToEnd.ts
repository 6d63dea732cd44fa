import { useEffect, type RefObject } from "react";
import type { ScrollView } from "react-native";

/** Scrolls to the end of the form, where the next button is, whenever `news` changes and isn't empty. */
export function useScrollToEnd(form: RefObject<ScrollView | null>, news: unknown): void {
  useEffect(() => {
    if (!news) return undefined;
    // The new content has been laid out by then.
    const timer = setTimeout(() => form.current?.scrollToEnd({ animated: true }), 180);
    return () => clearTimeout(timer);
  }, [form, news]);
}
