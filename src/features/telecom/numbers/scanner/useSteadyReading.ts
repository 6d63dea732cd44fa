import { useEffect, useEffectEvent, useState, type RefObject } from "react";
import { sleep } from "../../../../lib/sleep";
import { waitAtMost } from "../../../../lib/waitAtMost";
import type { OpenScan } from "../../../../platform/native/SarvoNumberScanner";
import type { TextCameraHandle } from "../../../../platform/textCamera";
import { createSteadyReading, textInFrame } from "./steadyReading";

/** If the camera was closed meanwhile, its picture never arrives. */
const PICTURE_MS = 5000;

/** Ends the scan once enough readings agree, or after a time limit. */
export function useSteadyReading(camera: RefObject<TextCameraHandle | null>, { options, end }: OpenScan) {
  const [isCameraReady, setCameraReady] = useState(false);

  const endWithSteadyText = useEffectEvent(async (isOver: () => boolean) => {
    const isSteady = createSteadyReading(options.minStableHits);
    while (!isOver()) {
      // One at a time: the phone is busy with a picture for longer than the pause.
      const lines = await waitAtMost(PICTURE_MS, camera.current?.readLines() ?? Promise.resolve([]));
      const rawText = textInFrame(lines ?? []);
      if (isSteady(rawText)) end({ rawText });
      else await sleep(options.throttleMs);
    }
  });
  const endWithoutText = useEffectEvent(() => end({ errorCode: "SCAN_TIMEOUT" }));

  useEffect(() => {
    const timeout = setTimeout(endWithoutText, options.timeoutMs);
    return () => clearTimeout(timeout);
  }, [options.timeoutMs]);
  useEffect(() => {
    if (!isCameraReady) return undefined;
    let isOver = false;
    void endWithSteadyText(() => isOver);
    return () => {
      isOver = true;
    };
  }, [isCameraReady]);

  return { onCameraReady: () => setCameraReady(true) };
}
