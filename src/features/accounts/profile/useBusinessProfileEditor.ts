/*
 * Holds the draft of the display name and saves it. save checks the name, then rename sends it to
 * the server, verifies the returned profile, records the edit, merges it into the user in memory
 * and writes it to the phone. The account is captured before the request, so a reply that comes
 * after a change of account alters nothing.
 */
import { useState } from "react";
import type { AppContextValue } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { text } from "../../../lib/text";
import { isRecord } from "../../../lib/values";
import { isValidBusinessName, normalizeBusinessName } from "../../../services/account/inputRules";
import {
  mergeBusinessProfileEdit,
  persistProfileDisplayPatch,
  recordBusinessProfileEdit,
} from "../../../services/account/profile";
import type { UserInfo } from "../../../services/account/userInfo";
import { API, CONFIG } from "../../../services/api";
import { isDone, type ReplyEnvelope } from "../../../services/replies";
import { getAuthSessionOwnerEpoch } from "../../../services/session/secureSession";
import { businessName } from "./accountFacts";

/** Changes the display name on the server and then on this phone. `save` throws the text to show. */
export function useBusinessProfileEditor(user: UserInfo | null, setUserInfo: AppContextValue["setUserInfo"]) {
  const captureCurrent = useOwnerCapture();
  const [saving, runAlone] = useOneAtATime();
  const [editing, setEditing] = useState(false);
  const [draft, setDraft] = useState("");

  // Fills the draft from the stored name and not from displayName, so an account without a name
  // starts with an empty field and not with the fallback.
  const toggle = () => {
    if (saving) return;
    setDraft(businessName(user));
    setEditing(!editing);
  };

  // The editor stays open during a save, so that a failure leaves the draft there to correct.
  const cancel = () => {
    if (!saving) setEditing(false);
  };

  const save = async () => {
    if (saving || !user) return;
    const name = normalizeBusinessName(draft);
    // Thrown before runAlone, so an invalid name neither sets saving nor reaches the server.
    if (!isValidBusinessName(name)) throw new Error("أدخل اسمًا واضحًا من حرفين إلى 80 حرفًا.");
    await runAlone(() => rename(user, name));
  };

  const rename = async (owner: UserInfo, name: string) => {
    const isCurrent = captureCurrent();
    // Read before the request and passed to the merge, so the edit is tied to the session that
    // asked for it.
    const epoch = getAuthSessionOwnerEpoch();
    const reply = await API.updateOwnBusinessName(name);
    // Comes before the reply is checked, so a failed reply for an earlier account raises no error
    // either.
    if (!isCurrent()) return;
    const edited = confirmedProfile(reply, owner);
    recordBusinessProfileEdit(owner, edited.business_name);
    setUserInfo((previous) => mergeBusinessProfileEdit(previous, edited, epoch));
    setEditing(false);
    // businessName reads either spelling, so both are written. Otherwise an old value could remain
    // under the other one.
    const names = { business_name: edited.business_name, businessName: edited.business_name };
    // A failed write is ignored because the server and the user in memory already have the new
    // name.
    await persistProfileDisplayPatch(owner, names, CONFIG.USER_INFO_KEY, isCurrent).catch(() => undefined);
  };

  return { editing, draft, saving, setDraft, save, cancel, toggle };
}

/**
 * Throws unless the reply is a success that carries a valid name for the same account. unique_id
 * must be identical, while id is compared as a number, so "7" and 7 match.
 */
function confirmedProfile(reply: ReplyEnvelope, user: UserInfo): UserInfo & { business_name: string } {
  if (!isDone(reply) || !isRecord(reply.user)) {
    throw new Error(String(reply.error || "تعذر حفظ الاسم الظاهر."));
  }
  const { unique_id, id } = reply.user;
  const business_name = text(reply.user.business_name);
  const isSameAccount = unique_id === user.unique_id && Number(id) === Number(user.id);
  if (!isValidBusinessName(business_name) || !isSameAccount) {
    throw new Error("تعذر التحقق من بيانات الحساب المحدثة.");
  }
  // Replaces the server's name with its text form, so a name sent as the number 777 is kept as
  // "777".
  return { ...reply.user, business_name };
}
