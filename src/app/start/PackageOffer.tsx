import { Component, useEffect } from "react";
import { AutoUpdateHomeBar } from "../../features/updates/apk/AutoUpdateHomeBar";
import { AutoUpdater } from "../../features/updates/apk/AutoUpdater";
import { MANUAL_UPDATE_CHECK_EVENT } from "../../features/updates/updateEvents";
import { appEvents } from "../../lib/appEvents";

/** For a crash that only a newer package fixes. Should the offer itself be what crashed, it is left out. */
export class PackageOffer extends Component<object, { hasFailed: boolean }> {
  state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  render() {
    return this.state.hasFailed ? null : <Offer />;
  }
}

function Offer() {
  // After the updater's own effects, so that it hears this.
  useEffect(() => appEvents.emit(MANUAL_UPDATE_CHECK_EVENT), []);
  return (
    <>
      <AutoUpdater />
      <AutoUpdateHomeBar isDarkMode />
    </>
  );
}
