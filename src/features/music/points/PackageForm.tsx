/*
 * Draws the packages of the loaded catalogue as buttons and, for a customer, a field for the
 * account number. The typed text lives in the caller's buyer object, and edits and check results
 * go back through onBuyer. A press runs choose, which checks the number and then asks the
 * controller for a price. The answer isn't handled here: it arrives later as a new phase in
 * points, which disables the packages and makes the dialog show another view.
 */
import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { formatNumber } from "../../../lib/numbers";
import { toLatinDigits } from "../../../lib/text";
import {
  faded,
  makeStyles,
  row,
  SVButton,
  SVLiveRegion,
  SVPressable,
  SVSpinner,
  SVText,
  SVTextField,
  useSVTheme,
} from "../../../ui";
import type { MusicPointsPackage } from "./pointsReplies";
import type { MusicPoints } from "./useMusicPoints";

/** Who gets the points, as entered. */
export interface PointsBuyer {
  /**
   * If false, the account text is ignored but not deleted, so switching back to a customer shows
   * it again.
   */
  isForCustomer: boolean;
  /**
   * Kept as typed, so that the field doesn't change under the cursor. Use accountNumber for the
   * value to check, send or compare.
   */
  account: string;
  /** Why the account number isn't valid, or an empty text. */
  problem: string;
}

/**
 * The panel also compares this value with the recipient of a receipt, so a change here affects
 * when the field is emptied after a purchase.
 */
export const accountNumber = ({ account }: PointsBuyer): string => toLatinDigits(account).trim();

interface PackageFormProps {
  points: MusicPoints;
  buyer: PointsBuyer;
  /**
   * Replaces the whole buyer, so callers spread the current one and change single fields.
   */
  onBuyer: (buyer: PointsBuyer) => void;
}

/** Selects a package and who gets its points. */
export function PackageForm({ points, buyer, onBuyer }: PackageFormProps) {
  const { isForCustomer } = buyer;
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { busy, loading, phase, catalog, controller } = points;
  // A catalogue that isn't loaded gives undefined here, which counts as disabled. The controller
  // also ignores a preview request outside the "form" phase.
  const canBuy = !busy && !loading && phase === "form" && catalog?.purchaseEnabled === true;
  // Tests just for a blank field. A malformed number leaves the packages enabled, so that a press
  // can show the problem under the field.
  const isNamed = !isForCustomer || buyer.account.trim() !== "";

  // The controller catches a failed request and publishes it as an error, so the promise needs no
  // handling here.
  function choose({ id, points: catalogPoints, priceYER: catalogPriceYER }: MusicPointsPackage): void {
    const account = accountNumber(buyer);
    // Allows 1 to 15 digits without a leading zero: "1205" passes, while "0125", "12a" and an
    // empty text don't. The largest value, 999999999999999, is below Number.MAX_SAFE_INTEGER, so
    // Number(account) is exact.
    if (isForCustomer && !/^[1-9]\d{0,14}$/.test(account)) {
      onBuyer({ ...buyer, problem: "أدخل رقم حساب العميل الصحيح." });
      return;
    }
    onBuyer({ ...buyer, problem: "" });
    const catalogRevision = catalog?.revision ?? null;
    // Without a revision, echo is null, and the controller's spread then adds no catalogue fields
    // to the quote request.
    const echo = catalogRevision === null ? null : { catalogRevision, catalogPoints, catalogPriceYER };
    void controller.preview(id, isForCustomer ? Number(account) : null, echo);
  }

  return (
    <View style={styles.form}>
      {isForCustomer ? (
        <SVTextField
          icon="person-outline"
          ltr
          aria-label="رقم حساب العميل"
          placeholder="رقم حساب العميل"
          value={buyer.account}
          onChangeText={(typed) => onBuyer({ ...buyer, account: typed, problem: "" })}
          error={buyer.problem}
          keyboardType="number-pad"
          maxLength={15}
          editable={!busy}
        />
      ) : null}
      {catalog?.packages.map((offered) => (
        <SVPressable
          key={offered.id}
          aria-label={`${offered.label} ${formatNumber(offered.priceYER, 3)} ريال`}
          mustHaveSeen={catalog.revision ?? true}
          disabled={!canBuy || !isNamed}
          onPress={() => choose(offered)}
          style={[styles.package, !(canBuy && isNamed) && faded]}
        >
          <View style={styles.what}>
            <SVText style={styles.name}>{offered.label}</SVText>
            <SVText type="label" color="textSecondary">
              {`${formatNumber(offered.points, 3)} نقطة`}
            </SVText>
          </View>
          <SVText type="section" color="primary">
            {rialsText(offered.priceYER, 3)}
          </SVText>
        </SVPressable>
      ))}
      {!loading && !catalog?.purchaseEnabled ? (
        <SVText type="label" color="textMuted" align="center">
          شراء النقاط غير متاح حاليًا
        </SVText>
      ) : null}
      {loading ? (
        <SVLiveRegion style={styles.loading}>
          <SVSpinner size="small" color={colors.primary} />
          <SVText color="textSecondary">جارٍ تحديث الباقات</SVText>
        </SVLiveRegion>
      ) : null}
      {!loading && !catalog ? (
        <SVButton title="إعادة تحميل الباقات" icon="refresh" variant="secondary" onPress={points.reload} />
      ) : null}
    </View>
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    form: { gap: space[2] },
    package: {
      ...row,
      gap: space[3],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceInteractive,
    },
    what: { flex: 1, minWidth: 0 },
    name: { fontWeight: "800" },
    loading: { ...row, justifyContent: "center", gap: space[2], padding: space[3] },
  }),
);
