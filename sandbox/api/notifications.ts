/*
 * Serves an account's notifications a page at a time and tells the client whether more are
 * waiting.
 */
import { number } from "../http/body";
import type { Endpoints } from "../http/endpoints";
import { done } from "../http/replies";
import { notificationsOf } from "../state/notifications";

export const notificationEndpoints: Endpoints = {
  /** Without an `after_id`, returns the newest ones, else the next ones after it. */
  "POST /api/notifications/sync": ({ account, body }) => {
    const afterId = number(body.after_id);
    // A limit of 0 becomes 20, and 80 becomes 50.
    const limit = Math.min(50, number(body.limit) || 20);
    const waiting = notificationsOf(account).filter(({ id }) => id > afterId);
    // Both slices rely on ascending ids.
    const notifications = afterId > 0 ? waiting.slice(0, limit) : waiting.slice(-limit);
    return done({ notifications, has_more: waiting.length > notifications.length });
  },
};
