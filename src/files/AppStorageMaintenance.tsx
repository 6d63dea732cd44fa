import { useEffect } from "react";
import { runAppStorageMaintenance } from "./storageMaintenance";

/** Draws nothing; runs the storage maintenance once per start of the app. */
export function AppStorageMaintenance() {
  useEffect(() => {
    runAppStorageMaintenance().catch(() => undefined);
  }, []);
  return null;
}
