/**
 * The three answers to which each platform's permission state is reduced.
 */
export type PermissionStatus = "granted" | "denied" | "undetermined";
