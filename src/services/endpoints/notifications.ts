import type { RequestOperation } from "../replies";

export const notificationsApi = (request: RequestOperation) => ({
  /** The notifications after the one with this id. */
  newNotifications: (lastId: number, limit: number) =>
    request("/api/notifications/sync", { after_id: lastId, last_notification_id: lastId, limit }),
});
