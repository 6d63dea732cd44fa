import type { ComponentType } from "react";

/** A browser always loads the newest version of the app. */
export const startScripts = (loadApp: () => ComponentType): ComponentType => loadApp();

export const leaveScriptsOnTrial = async (): Promise<boolean> => true;
