let stage = "Root script loaded";

/** How far the start-up got; crash reports name it. */
export function setBootStage(next: string): void {
  stage = next;
}

export function getBootStage(): string {
  return stage;
}
