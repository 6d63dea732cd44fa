import type { ComponentType } from "react";

/** A browser always has the newest scripts. */
export const startScripts = (loadApp: () => ComponentType): ComponentType => loadApp();

export async function leaveScriptsOnTrial(): Promise<void> {}
