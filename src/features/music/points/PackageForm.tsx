import { StyleSheet, View } from "react-native";
import { rialsText } from "../../../lib/money";
import { formatNumber } from "../../../lib/numbers";
import { toLatinDigits } from "../../../lib/text";
import {
  faded,
  getSVTheme,
  row,
  SVButton,
  SVLiveRegion,
  SVPressable,
  SVSpinner,
  SVText,
  SVTextField,
  themedStyles,
} from "../../../ui";
import type { MusicPointsPackage } from "./pointsReplies";
import type { MusicPoints } from "./useMusicPoints";

/** Who gets the points, as entered. */
export interface PointsBuyer {
  isForCustomer: boolean;
  account: string;
  /** Why the account number isn't valid, or an empty text. */
  problem: string;
}

interface PackageFormProps {
  isDarkMode: boolean;
  points: MusicPoints;
  buyer: PointsBuyer;
  onBuyer: (buyer: PointsBuyer) => void;
}

/** Selects a package and who gets its points. */
export function PackageForm({ isDarkMode, points, buyer, onBuyer }: PackageFormProps) {
  const { isForCustomer } = buyer;
  const styles = stylesOf(isDarkMode);
  const { busy, loading, phase, catalog, controller } = points;
  const canBuy = !busy && !loading && phase === "form" && catalog?.purchaseEnabled === true;
  const isNamed = !isForCustomer || buyer.account.trim() !== "";

  function choose({ id, points: catalogPoints, priceYER: catalogPriceYER }: MusicPointsPackage): void {
    const account = toLatinDigits(buyer.account).trim();
    if (isForCustomer && !/^[1-9]\d{0,14}$/.test(account)) {
      onBuyer({ ...buyer, problem: "أدخل رقم حساب العميل الصحيح." });
      return;
    }
    onBuyer({ ...buyer, problem: "" });
    const catalogRevision = catalog?.revision ?? null;
    const echo = catalogRevision === null ? null : { catalogRevision, catalogPoints, catalogPriceYER };
    void controller.preview(id, isForCustomer ? Number(account) : null, echo);
  }

  return (
    <View style={styles.form}>
      {isForCustomer ? (
        <SVTextField
          isDarkMode={isDarkMode}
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
          answers={catalog.revision ?? true}
          disabled={!canBuy || !isNamed}
          onPress={() => choose(offered)}
          style={[styles.package, !(canBuy && isNamed) && faded]}
        >
          <View style={styles.what}>
            <SVText isDarkMode={isDarkMode} style={styles.name}>
              {offered.label}
            </SVText>
            <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
              {`${formatNumber(offered.points, 3)} نقطة`}
            </SVText>
          </View>
          <SVText isDarkMode={isDarkMode} type="section" color="primary">
            {rialsText(offered.priceYER, 3)}
          </SVText>
        </SVPressable>
      ))}
      {!loading && !catalog?.purchaseEnabled ? (
        <SVText isDarkMode={isDarkMode} type="label" color="textMuted" align="center">
          شراء النقاط غير متاح حاليًا
        </SVText>
      ) : null}
      {loading ? (
        <SVLiveRegion style={styles.loading}>
          <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
          <SVText isDarkMode={isDarkMode} color="textSecondary">
            جارٍ تحديث الباقات
          </SVText>
        </SVLiveRegion>
      ) : null}
      {!loading && !catalog ? (
        <SVButton
          isDarkMode={isDarkMode}
          title="إعادة تحميل الباقات"
          icon="refresh"
          variant="secondary"
          onPress={points.reload}
        />
      ) : null}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
