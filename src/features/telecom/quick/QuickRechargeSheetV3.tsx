/*
 * Draws the quick payment sheet and wires its parts to one hook. The outer component loads the
 * catalogue and normalises the user's region, then mounts the inner sheet only while visible. The
 * inner sheet hands the state of useQuickRecharge to the phone field and to the one form that fits
 * the recharge kind. The button in the footer runs the order, and its outcome comes back as a
 * result card at the end of the scrolled part.
 */
import { useRef } from "react";
import { ScrollView, StyleSheet, useWindowDimensions, View, type TextInput } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { normalizeUserRegion, type Region } from "../../../lib/regions";
import { dismissKeyboard } from "../../../platform/keyboard";
import { row, SV_SPACE, SVButton, SVSafeModal, SVSheetHead, SVText } from "../../../ui";
import { markedPhone } from "../numbers/phoneDisplay";
import { useTelecomCatalog } from "../useTelecomCatalog";
import { AmountForm } from "./AmountForm";
import { FixedCreditPicker } from "./FixedCreditPicker";
import { PhoneField } from "./PhoneField";
import { QuickResultCard } from "./QuickResultCard";
import { useQuickRecharge } from "./useQuickRecharge";
import Yemen4GPackagePicker from "./Yemen4GPackagePicker";

interface QuickRechargeSheetV3Props {
  visible: boolean;
  onClose: () => void;
  /** Called after every order that was sent. */
  onDone?: () => void;
}

/** Pays for a number in one step, from anywhere in the app. */
export default function QuickRechargeSheetV3({ visible, onClose, onDone }: QuickRechargeSheetV3Props) {
  const region = normalizeUserRegion(useApp().userInfo?.region);
  const loaded = useTelecomCatalog();
  // An empty error stays empty, and any other becomes one fixed text for the user. The object is
  // new at each render, so it can't serve as a stable dependency of a hook.
  const catalog = { ...loaded, error: loaded.error && "تعذر جلب فئات السداد والباقات." };
  // Must stay below the hooks, since React needs the same hooks at each render. Returning null
  // unmounts the inner sheet, and with it go the typed number, the choice and the result.
  if (!visible) return null;
  // The form is reset at each opening and for another region. Only the catalogue stays.
  return <OpenSheet key={region} region={region} catalog={catalog} onClose={onClose} onDone={onDone} />;
}

interface OpenSheetProps extends Omit<QuickRechargeSheetV3Props, "visible"> {
  region: Region;
  catalog: ReturnType<typeof useTelecomCatalog>;
}

function OpenSheet({ region, catalog, onClose, onDone }: OpenSheetProps) {
  const { height } = useWindowDimensions();
  // The result card comes last in the scrolled part, so scrolling to the end once it is laid out
  // brings it into view.
  const scroll = useRef<ScrollView>(null);
  // The field gets the focus from onShow, when the modal is on the screen, and not at mounting.
  const phoneField = useRef<TextInput>(null);
  const recharge = useQuickRecharge(region, catalog, onDone);
  const { kind, isBusy, result } = recharge;
  const refresh = () => void catalog.load(true);

  // Serves the close button as well as the system's request to close. Nothing happens during an
  // order, so the sheet stays mounted to show how it ended.
  const close = () => {
    if (isBusy) return;
    dismissKeyboard();
    onClose();
  };
  return (
    <SVSafeModal
      label="السداد السريع"
      visible
      onRequestClose={close}
      mustHaveSeen={result?.text}
      onShow={() => phoneField.current?.focus()}
      // Relative to the screen: on a small phone, the fields need all the space above the keyboard.
      maxHeight={0.9 * height}
      contentStyle={styles.sheet}
      testID="quick-recharge"
    >
      <SVSheetHead title="السداد السريع" disabled={isBusy} mustHaveSeen={result?.text} onClose={close} />
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        onScrollBeginDrag={dismissKeyboard}
        showsVerticalScrollIndicator={false}
        style={styles.body}
        contentContainerStyle={styles.content}
      >
        <PhoneField ref={phoneField} recharge={recharge} />
        {kind === "amount" ? <AmountForm recharge={recharge} /> : null}
        {kind === "credit" ? (
          <FixedCreditPicker
            recharge={recharge}
            isLoading={catalog.isLoading}
            error={catalog.error}
            onRefresh={refresh}
          />
        ) : null}
        {kind === "yemen4g" ? (
          <Yemen4GPackagePicker
            value={recharge.yemen4g.sizeText}
            onChange={(size) => {
              // On a small phone, it covers the packages and their prices.
              dismissKeyboard();
              // One press on a size can run this handler and then onSelectPackage, because the
              // picker also selects a package. Both clear the old result, which belongs to an
              // earlier choice; as long as it says that the order was sold, the footer hides the
              // number.
              recharge.yemen4g.chooseSize(size);
              recharge.clearResult();
            }}
            packages={recharge.yemen4g.packages}
            selectedPackageId={recharge.yemen4g.selectedId}
            onSelectPackage={(identity) => {
              recharge.yemen4g.choosePackage(identity);
              recharge.clearResult();
            }}
            loading={catalog.isLoading}
            error={recharge.yemen4g.problem}
            onRefresh={refresh}
            disabled={isBusy}
          />
        ) : null}
        {result ? (
          <View onLayout={() => scroll.current?.scrollToEnd()}>
            <QuickResultCard result={result} />
          </View>
        ) : null}
      </ScrollView>
      <View style={styles.footer}>
        {recharge.isComplete && !result?.isSold ? (
          // No confirmation follows, and the field may be out of sight or still show the digits in one row.
          <SVText type="title">{markedPhone(recharge.phone)}</SVText>
        ) : null}
        <SVButton
          title={recharge.executeLabel}
          disabled={!recharge.canExecute}
          loading={isBusy}
          mustHaveSeen={[recharge.priceRevision, result?.text]}
          onPress={recharge.execute}
          style={styles.execute}
        />
      </View>
    </SVSafeModal>
  );
}

/**
 * The sheet and its body may shrink, so a long form scrolls within the height limit and the footer
 * stays in view. On a screen 700 high, the limit is 630. Without growth, the body of a short form
 * takes no more room than it needs.
 */
const styles = StyleSheet.create({
  sheet: { flexShrink: 1 },
  body: { flexShrink: 1, flexGrow: 0 },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  footer: {
    ...row,
    flexWrap: "wrap",
    gap: SV_SPACE[3],
    paddingHorizontal: SV_SPACE.page,
    paddingVertical: SV_SPACE[2],
  },
  execute: { flexGrow: 1, flexBasis: 130 },
});
