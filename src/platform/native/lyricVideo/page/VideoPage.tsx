"use dom";

import type { DOMProps } from "expo/dom";
import { useEffect } from "react";
import { servePageOrders } from "./servePageOrders";
import type { PageBridge } from "./pageBridge";

/** The page in which a phone draws and encodes its videos. It shows nothing. */
export default function VideoPage(bridge: PageBridge & { dom?: DOMProps }) {
  useEffect(() => {
    void servePageOrders(bridge);
    // The page lives as long as this component, and has one bridge.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);
  return null;
}
