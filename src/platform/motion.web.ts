/**
 * Both functions share one media query, made when the module loads. Without `matchMedia` it is
 * undefined, so no listener is added and the returned function does nothing.
 */
const reducedMotion = window.matchMedia?.("(prefers-reduced-motion: reduce)");

export const hasNativeMotion = false;

/** Returns true if the browser can't tell. */
export async function prefersReducedMotion(): Promise<boolean> {
  return reducedMotion?.matches ?? true;
}

export function onReducedMotionChange(listener: (isReduced: boolean) => void): () => void {
  const handleChange = (event: MediaQueryListEvent) => listener(event.matches);
  reducedMotion?.addEventListener("change", handleChange);
  return () => reducedMotion?.removeEventListener("change", handleChange);
}
