import { perAccount } from "./accounts";

export const ANNOUNCEMENT_KINDS = ["several", "picture", "text", "broken", "none"] as const;
export type AnnouncementKind = (typeof ANNOUNCEMENT_KINDS)[number];

/** The announcement on the account's home page. */
export const announcementOf = perAccount<{ kind: AnnouncementKind }>(() => ({ kind: "several" }));
