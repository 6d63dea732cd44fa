import type { ComponentType } from "react";

/** A browser always loads the newest version of the app. */
export const startApp = (loadApp: () => ComponentType): ComponentType => loadApp();

export const rollBackIfOnTrial = async (): Promise<boolean> => true;
