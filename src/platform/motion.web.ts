const reducedMotion = window.matchMedia?.("(prefers-reduced-motion: reduce)");

export const hasNativeMotion = false;

/** True if the browser doesn't know. */
export async function prefersReducedMotion(): Promise<boolean> {
  return reducedMotion?.matches ?? true;
}

export function onReducedMotionChange(listener: (isReduced: boolean) => void): () => void {
  const handleChange = (event: MediaQueryListEvent) => listener(event.matches);
  reducedMotion?.addEventListener("change", handleChange);
  return () => reducedMotion?.removeEventListener("change", handleChange);
}
