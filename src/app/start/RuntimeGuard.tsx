/*
 * Listens for uncaught errors while mounted: the callback starts saving the report and then puts
 * the error into state, which swaps the children for the crash screen.
 */
import { useEffect, useState, type ReactNode } from "react";
import { onUncaughtError } from "../../platform/uncaughtErrors";
import { setBootStage } from "./bootStage";
import { CrashScreen } from "./CrashScreen";
import { saveRuntimeError } from "./runtimeErrors";

const SOURCE = "global_error_handler";

/** After an uncaught error, shows the crash screen until the app is restarted. */
export function RuntimeGuard({ children }: { children: ReactNode }) {
  // Wrapped in an object, so that a thrown null or undefined still counts as caught.
  const [caught, setCaught] = useState<{ error: unknown } | null>(null);

  useEffect(() => {
    setBootStage("RuntimeGuard mounted");
    try {
      // What the subscription returns becomes the effect's cleanup.
      return onUncaughtError((error, isFatal) => {
        void saveRuntimeError(SOURCE, error, { isFatal });
        setCaught({ error });
      });
    } catch (error) {
      void saveRuntimeError("runtime_guard_mount_failed", error);
      return undefined;
    }
  }, []);

  if (!caught) return children;
  return <CrashScreen source={SOURCE} title="تم التقاط خطأ عام في التطبيق" error={caught.error} />;
}
