/*
 * Puts the quick recharge content, whose code is loaded by a dynamic import, into a labelled modal
 * with vertical padding.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { SV_SPACE, SVSafeModal } from "../ui";
import { lazyScreen } from "./lazyScreen";

interface QuickRechargeSheetProps {
  visible: boolean;
  onClose: () => void;
}

/** Opened from the dock and, at the app's root, from a link. */
export const QuickRechargeSheet = lazyScreen<QuickRechargeSheetProps>(
  async () => (await import("../features/telecom/quick/QuickRechargeSheetV3")).default,
  SheetPlace,
);

/**
 * Must stay a function declaration: the constant above uses it while the module loads, when a
 * `const` would not be initialised yet.
 */
function SheetPlace({ visible, onClose, children }: QuickRechargeSheetProps & { children: ReactNode }) {
  return (
    <SVSafeModal label="السداد السريع" visible={visible} onRequestClose={onClose}>
      <View style={{ paddingVertical: SV_SPACE[12] }}>{children}</View>
    </SVSafeModal>
  );
}
