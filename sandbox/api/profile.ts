/*
 * Changes an account's business name and password, accepts a push token and hands out a referral
 * code. The changes are written straight to the account object, and a password change also ends
 * the account's other sessions.
 */
import { randomInt } from "node:crypto";
import { text } from "../http/body";
import type { Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { perAccount } from "../state/accounts";
import { endSessions } from "../state/sessions";

const CODE_CHARACTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

/**
 * Sixteen random picks from 32 characters, which leave out the easily confused I, O, 0 and 1. The
 * code is kept per account, so asking again gives the same one.
 */
const referralCodeOf = perAccount(() => {
  const characters = Array.from({ length: 16 }, () => CODE_CHARACTERS[randomInt(CODE_CHARACTERS.length)]);
  return `SV-${characters.join("")}`;
});

export const profileEndpoints: Endpoints = {
  "POST /api/auth/profile/business-name": ({ account, body }) => {
    const name = text(body.business_name);
    if (name.length < 2 || name.length > 80) refuse("اكتب اسمًا من حرفين إلى 80 حرفًا.");
    account.business_name = name;
    const { unique_id, id, business_name } = account;
    return done({ user: { unique_id, id, business_name } });
  },

  "POST /api/auth/change-password": ({ account, session, body }) => {
    if (body.oldPassword !== account.password) refuse("كلمة المرور الحالية غير صحيحة.");
    if (text(body.newPassword).length < 8) refuse("كلمة المرور الجديدة قصيرة.");
    account.password = String(body.newPassword);
    // The session that made the change stays open, so the user is not signed out on this device.
    endSessions(account, (open) => open !== session);
    return done();
  },

  "POST /api/auth/push_token": ({ body }) => {
    if (!text(body.push_token)) refuse("رمز الإشعارات مفقود.");
    return done();
  },

  "POST /api/referrals/code": ({ account }) => done({ code: referralCodeOf(account) }),
};
