import { number } from "../http/body";
import type { Endpoints } from "../http/endpoints";
import { done } from "../http/replies";
import { notificationsOf } from "../state/notifications";

export const notificationEndpoints: Endpoints = {
  /** A first page brings the newest, later pages go on from the last one that the phone holds. */
  "POST /api/notifications/sync": ({ account, body }) => {
    const afterId = number(body.after_id);
    const limit = Math.min(50, number(body.limit) || 20);
    const waiting = notificationsOf(account).filter(({ id }) => id > afterId);
    const notifications = afterId > 0 ? waiting.slice(0, limit) : waiting.slice(-limit);
    return done({ notifications, has_more: waiting.length > notifications.length });
  },
};
