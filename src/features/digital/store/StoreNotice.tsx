import { SVButton, SVNotice } from "../../../ui";
import { UNCONFIRMED } from "./ordering/messages";
import type { OzmoStoreBinding } from "./ordering/useOzmoStore";

/** The notice above both tabs, with a button that looks up a payment whose outcome isn't known. */
export function StoreNotice({ store }: { store: OzmoStoreBinding }) {
  const { busy, message, uncertain, isSheetOpen } = store;
  // The sheet shows the notice itself.
  if (isSheetOpen) return null;
  if (busy === "inspect") return <SVNotice isBusy text="جاري فحص الطلب" />;
  if (!message && !uncertain) return null;
  return (
    <SVNotice tone="warning" text={message || UNCONFIRMED}>
      {uncertain ? (
        <SVButton
          compact
          variant="secondary"
          title="فحص الطلب السابق"
          icon="refresh"
          mustHaveSeen={uncertain.quoteId}
          disabled={busy !== ""}
          onPress={store.inspectUncertain}
        />
      ) : null}
    </SVNotice>
  );
}
