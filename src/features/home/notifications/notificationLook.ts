/*
 * Picks the icon and colours of a notification by its type: four types have a fixed look, and
 * others share a fallback in the theme's primary colour.
 */
import { getSVTheme, type SVIconName } from "../../../ui";

interface NotificationLook {
  icon: SVIconName;
  color: string;
  background: string;
}

/**
 * A Map finds only these entries, while a plain object would also answer to inherited names such
 * as "constructor".
 */
const LOOK_BY_TYPE = new Map<string, NotificationLook>([
  ["success", { icon: "checkmark-circle", color: "#10B981", background: "rgba(16,185,129,0.12)" }],
  ["error", { icon: "close-circle", color: "#EF4444", background: "rgba(239,68,68,0.12)" }],
  ["wallet", { icon: "wallet", color: "#3B82F6", background: "rgba(59,130,246,0.12)" }],
  ["warning", { icon: "warning", color: "#F59E0B", background: "rgba(245,158,11,0.14)" }],
]);

/** The server may name a kind that the app does not know yet. */
export function notificationLook(type: string, isDarkMode: boolean): NotificationLook {
  return (
    LOOK_BY_TYPE.get(type) ?? {
      icon: type === "info" ? "information-circle" : "notifications",
      color: getSVTheme(isDarkMode).colors.primary,
      background: "rgba(59,130,246,0.14)",
    }
  );
}
