import type { ComponentType } from "react";

/** A browser always has the newest scripts. */
export const startScripts = (loadApp: () => ComponentType): ComponentType => loadApp();

export const leaveScriptsOnTrial = async (): Promise<boolean> => true;
