let stage = "Root script loaded";

/** The last stage that the start of the app has reached, for crash reports. */
export function setBootStage(next: string): void {
  stage = next;
}

export function getBootStage(): string {
  return stage;
}
