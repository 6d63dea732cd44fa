import { useEffect, useRef, useState } from "react";
import { storage } from "../../../platform/storage";

const KEY = "@show_balance";

/** Whether the balance is shown on this phone. It is hidden until the stored choice was read. */
export function useBalanceVisibility(): [isShown: boolean, toggle: () => void] {
  const [isShown, setShown] = useState(false);
  const isChosen = useRef(false);

  useEffect(() => {
    storage.getItem(KEY).then(
      (stored) => {
        if (!isChosen.current) setShown(stored === "true");
      },
      () => undefined,
    );
  }, []);

  const toggle = () => {
    isChosen.current = true;
    setShown(!isShown);
    storage.setItem(KEY, String(!isShown)).catch(() => undefined);
  };
  return [isShown, toggle];
}
