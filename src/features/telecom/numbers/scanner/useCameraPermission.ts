import { useEffect, useState } from "react";
import { openAppSettings } from "../../../../platform/links";
import { isCameraAllowed, requestCamera, type CameraAnswer } from "../../../../platform/textCamera";

/** Doesn't ask for the permission by itself: the agent first reads what the camera is for. */
export function useCameraPermission() {
  /** Null until it is known. */
  const [answer, setAnswer] = useState<CameraAnswer | null>(null);

  const look = () =>
    isCameraAllowed()
      .catch(() => false)
      .then((isAllowed) => setAnswer((known) => (isAllowed ? "granted" : (known ?? "refused"))));
  useEffect(() => void look(), []);

  return {
    answer,
    request: () => requestCamera().then(setAnswer, () => undefined),
    changeInSettings: () => openAppSettings().then(look, () => undefined),
  };
}
