/*
 * Maps the tone of an order's status to a colour role and reads that role from the given palette,
 * so "info" gives colors.primary.
 */
import type { SVColorRole, SVIconName, SVPalette } from "../../ui";

/** How the status of an order is shown. */
export interface StatusMeta {
  label: string;
  icon: SVIconName;
  tone: "success" | "warning" | "danger" | "info" | "muted";
}

const ROLES: Record<StatusMeta["tone"], SVColorRole> = {
  success: "success",
  warning: "warning",
  danger: "danger",
  info: "primary",
  muted: "textMuted",
};

export const statusColor = ({ tone }: StatusMeta, colors: SVPalette): string => colors[ROLES[tone]];
