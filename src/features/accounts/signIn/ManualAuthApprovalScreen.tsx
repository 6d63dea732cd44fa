/*
 * Shows how a manually reviewed request stands and lets the user ask again. The status selects the
 * colour, icon, texts and back label from STATUS_VIEWS, while the request's purpose selects the
 * title and, for a password reset, may change the description. A press on the check button only
 * calls onCheck; the parent does the work and passes a new status and loading back. That button
 * exists only while the request is pending, and the screen's buttons and support link are disabled
 * while loading is true.
 */
import { ScrollView, StatusBar, StyleSheet, View } from "react-native";
import { bidiLtr } from "../../../lib/display";
import { Text } from "../../../platform/Text";
import { SMS_PURPOSES, type SmsPurpose } from "../../../services/account/constants";
import {
  ON_FILL,
  row,
  SV_RADIUS,
  SV_SIZE,
  SV_SPACE,
  SV_TYPE,
  type SVColorRole,
  SVIcon,
  type SVIconName,
  SVPressable,
  SVSpinner,
  useSVTheme,
} from "../../../ui";
import type { ApprovalStatus } from "./approvalFlow";
import type { AuthApprovalRequest } from "./approvalRequest";
import { AuthContactSupport } from "./AuthContactSupport";

/**
 * Typed by SmsPurpose, so adding a purpose without a title here fails to compile.
 */
const TITLES: Readonly<Record<SmsPurpose, string>> = {
  signup: "طلب تسجيل الحساب",
  password_reset: "طلب استعادة كلمة المرور",
  device_approval: "طلب اعتماد الجهاز",
};

interface StatusView {
  /**
   * A role in the theme and not a colour value. It is looked up at render, so the same entry suits
   * light and dark mode.
   */
  color: SVColorRole;
  icon: SVIconName;
  description: string;
  /**
   * Takes the place of description for a password reset. Where it is left out, a reset shows
   * description like the other purposes.
   */
  resetDescription?: string;
  label: string;
  back: string;
}

/**
 * An approved or pending reset has its own text about the password chosen with the request. A
 * rejected or expired one falls back on description. Like TITLES, the table must cover each status
 * in its type.
 */
const STATUS_VIEWS: Readonly<Record<ApprovalStatus, StatusView>> = {
  approved: {
    color: "success",
    icon: "checkmark-circle-outline",
    description: "تمت الموافقة. انتقل إلى تسجيل الدخول لاستخدام حسابك.",
    resetDescription:
      "اعتمدت الإدارة كلمة المرور الجديدة التي اخترتها عند تقديم الطلب. استخدمها لتسجيل الدخول.",
    label: "تمت الموافقة",
    back: "الانتقال إلى تسجيل الدخول",
  },
  rejected: {
    color: "danger",
    icon: "alert-circle-outline",
    description: "لم تتم الموافقة على هذا الطلب. يمكنك التواصل مع الإدارة.",
    label: "مرفوض",
    back: "العودة",
  },
  expired: {
    color: "danger",
    icon: "alert-circle-outline",
    description: "انتهت صلاحية طلب الاستعادة. أعد تقديم طلب جديد.",
    label: "منتهي",
    back: "العودة",
  },
  pending: {
    color: "primary",
    icon: "time-outline",
    description: "تم تسجيل طلبك وبانتظار مراجعة الإدارة. يمكنك التحقق من القرار متى أردت.",
    resetDescription:
      "طلب استعادة كلمة المرور بانتظار مراجعة الإدارة. احتفظ بكلمة المرور التي اخترتها، ثم افحص حالة الطلب عندما تريد.",
    label: "بانتظار الإدارة",
    back: "العودة لتسجيل الدخول",
  },
};

interface ManualAuthApprovalScreenProps {
  request: AuthApprovalRequest;
  status: ApprovalStatus;
  loading: boolean;
  onCheck: () => void;
  onBack: () => void;
}

/** The request that was sent, and the administrator's decision. */
export function ManualAuthApprovalScreen(props: ManualAuthApprovalScreenProps) {
  const { request, status, loading, onCheck, onBack } = props;
  const { colors, statusBarStyle } = useSVTheme();
  const view = STATUS_VIEWS[status];
  // The icon box appends 18 to this string, which React Native reads as the alpha part of
  // #RRGGBBAA: hex 18 is 24 of 255, about 9% opacity. The theme colours used here must therefore
  // be six-digit hex values; a named colour or rgb() with that suffix would not parse.
  const color = colors[view.color];
  const isReset = request.purpose === SMS_PURPOSES.PASSWORD_RESET;
  // The hint about approving from the first phone needs both a pending status and the device
  // purpose, as it is of no use once a decision exists. During a check the spinner replaces the
  // button's icon and text, while its aria-label stays, so a screen reader still finds it by name.
  // bidiLtr keeps the phone number's digits and sign in order within the right-to-left page.
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
      <View style={[styles.iconBox, { backgroundColor: `${color}18` }]}>
        <SVIcon name={view.icon} size={42} color={color} />
      </View>
      <Text style={[styles.title, { color: colors.text }]}>{TITLES[request.purpose]}</Text>
      <Text style={[styles.description, { color: colors.textSecondary }]}>
        {(isReset && view.resetDescription) || view.description}
      </Text>
      {status === "pending" && request.purpose === SMS_PURPOSES.DEVICE_APPROVAL && (
        <Text style={[styles.description, { color: colors.textSecondary }]}>
          أو اعتمده من هاتفك الأول: افتح «الحساب» ثم «الأجهزة»، واضغط «اعتماد».
        </Text>
      )}

      <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.line }]}>
        <Fact label="رقم الحساب" value={bidiLtr(request.phone)} color={colors.text} />
        <Fact label="حالة الطلب" value={view.label} color={color} />
      </View>

      {status === "pending" && (
        <SVPressable
          aria-label="فحص حالة التفعيل الآن"
          aria-busy={loading}
          disabled={loading}
          onPress={onCheck}
          style={[styles.button, { backgroundColor: colors.primary }, loading && styles.dimmed]}
        >
          {loading ? (
            <SVSpinner color={ON_FILL} />
          ) : (
            <>
              <SVIcon name="refresh-outline" size={19} color={ON_FILL} />
              <Text style={[styles.buttonText, { color: ON_FILL }]}>فحص حالة التفعيل الآن</Text>
            </>
          )}
        </SVPressable>
      )}
      <SVPressable
        disabled={loading}
        onPress={onBack}
        style={[styles.button, { backgroundColor: colors.surfaceInteractive }]}
      >
        <Text style={[styles.buttonText, { color: colors.text }]}>{view.back}</Text>
      </SVPressable>

      <AuthContactSupport disabled={loading} />
      <Text style={[styles.note, { color: colors.textMuted }]}>
        التحقق يدوي عند الضغط فقط؛ لا توجد طلبات تلقائية أو فحص متكرر في الخلفية.
      </Text>
    </ScrollView>
  );
}

interface FactProps {
  label: string;
  value: string;
  /**
   * A colour value that is already resolved, unlike the role in StatusView.
   */
  color: string;
}

/**
 * The two facts have flex: 1 and so share the card's row equally. color tints only the value,
 * which lets the status match the icon above while the labels stay muted.
 */
function Fact({ label, value, color }: FactProps) {
  const { colors } = useSVTheme();
  return (
    <View style={styles.fact}>
      <Text style={[styles.factLabel, { color: colors.textMuted }]}>{label}</Text>
      <Text style={[styles.factValue, { color }]}>{value}</Text>
    </View>
  );
}

/**
 * Without as const the two values would widen to string, and the text styles that spread this
 * object would no longer fit their types.
 */
const centred = { textAlign: "center", writingDirection: "rtl" } as const;

/**
 * flexGrow with centred content places a short page in the middle of the screen, while a longer
 * one still scrolls. The width is full up to 430: a window of 390 is filled, and one of 800 gets a
 * centred column of 430. In description, lineHeight comes after the spreads so that it wins over a
 * line height from SV_TYPE.body.
 */
const styles = StyleSheet.create({
  page: {
    flexGrow: 1,
    width: "100%",
    maxWidth: 430,
    alignSelf: "center",
    justifyContent: "center",
    gap: SV_SPACE[4],
    padding: SV_SPACE[5],
  },
  iconBox: {
    alignSelf: "center",
    alignItems: "center",
    justifyContent: "center",
    width: 84,
    height: 84,
    borderRadius: SV_RADIUS.xl,
  },
  title: { ...SV_TYPE.title, ...centred },
  description: { ...SV_TYPE.body, ...centred, lineHeight: 22 },
  card: { ...row, borderWidth: 1, borderRadius: SV_RADIUS.lg, padding: SV_SPACE[4] },
  fact: { flex: 1, gap: SV_SPACE[1] },
  factLabel: { ...SV_TYPE.label, ...centred },
  factValue: { ...SV_TYPE.section, ...centred },
  button: {
    ...row,
    justifyContent: "center",
    gap: SV_SPACE[2],
    minHeight: SV_SIZE.button,
    borderRadius: SV_RADIUS.md,
  },
  dimmed: { opacity: 0.7 },
  buttonText: { ...SV_TYPE.body, fontWeight: "900", writingDirection: "rtl" },
  note: { ...SV_TYPE.meta, ...centred },
});
