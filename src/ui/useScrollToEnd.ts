import { useEffect, type RefObject } from "react";
import type { ScrollView } from "react-native";

/** Brings the button for the next step into view whenever there is something new. */
export function useScrollToEnd(form: RefObject<ScrollView | null>, news: unknown): void {
  useEffect(() => {
    if (!news) return undefined;
    // It has been laid out by then.
    const timer = setTimeout(() => form.current?.scrollToEnd({ animated: true }), 180);
    return () => clearTimeout(timer);
  }, [form, news]);
}
