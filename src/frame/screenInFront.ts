import { createContext, use } from "react";
import { useAppInFront } from "./useAppInFront";

/** False for a screen that stays mounted while another tab or route is shown in its place. */
export const ScreenShownContext = createContext(true);

/** Whether the user sees this screen now. */
export function useScreenInFront(): boolean {
  const isAppInFront = useAppInFront();
  return use(ScreenShownContext) && isAppInFront;
}
