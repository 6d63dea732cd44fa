import { StyleSheet } from "react-native";
import { SV_SPACE, SVNotice } from "../../../ui";

/** Shown in both tabs while the outcome of a purchase is unknown. */
export function PurchaseNotice({ text }: { text: string }) {
  return text ? <SVNotice tone="warning" text={text} /> : null;
}

export const studioStyles = StyleSheet.create({
  content: {
    gap: SV_SPACE[3],
    paddingHorizontal: SV_SPACE.page,
    paddingTop: SV_SPACE[3],
    paddingBottom: 50,
  },
  block: { gap: SV_SPACE[3] },
});
