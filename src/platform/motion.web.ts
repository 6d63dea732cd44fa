const reducedMotion = window.matchMedia?.("(prefers-reduced-motion: reduce)");

export const hasNativeMotion = false;

/** A page that cannot tell moves nothing. */
export async function prefersReducedMotion(): Promise<boolean> {
  return reducedMotion?.matches ?? true;
}

export function onReducedMotionChange(listener: (isReduced: boolean) => void): () => void {
  const tell = (event: MediaQueryListEvent) => listener(event.matches);
  reducedMotion?.addEventListener("change", tell);
  return () => reducedMotion?.removeEventListener("change", tell);
}
