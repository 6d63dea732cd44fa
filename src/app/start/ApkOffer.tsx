import { Component, useEffect } from "react";
import { AutoUpdateHomeBar } from "../../features/updates/apk/AutoUpdateHomeBar";
import { AutoUpdater } from "../../features/updates/apk/AutoUpdater";
import { MANUAL_UPDATE_CHECK_EVENT } from "../../features/updates/updateEvents";
import { appEvents } from "../../lib/appEvents";
import { DarkMode } from "../../ui";

/** Offers a newer APK, for a crash that only an APK can fix. If the offer itself crashes, nothing is shown. */
export class ApkOffer extends Component<object, { hasFailed: boolean }> {
  state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  render() {
    return this.state.hasFailed ? null : <Offer />;
  }
}

function Offer() {
  // Runs after the effects of `AutoUpdater`, so that it already listens for this event.
  useEffect(() => appEvents.emit(MANUAL_UPDATE_CHECK_EVENT), []);
  return (
    <>
      <AutoUpdater />
      <DarkMode value={true}>
        <AutoUpdateHomeBar />
      </DarkMode>
    </>
  );
}
