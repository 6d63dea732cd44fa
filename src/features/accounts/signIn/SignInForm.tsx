/*
 * Draws one form for signing in, registering and changing a password, and leaves the values and
 * requests to the `signIn` object it is given. The mode picks the texts from a table and decides
 * which fields and buttons appear. Typed values go out through that object's handlers and come
 * back as a new `form` on the next render. Submitting calls its `handleMainSubmit`, and the result
 * is used here just to decide whether to scroll up to the profile fields. While `isBusy` is true,
 * the inputs are locked and the main button shows that it is loading.
 */
import { useRef } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { Text } from "../../../platform/Text";
import { AUTH_COUNTRIES, AUTH_MODES, type SignInMode } from "../../../services/account/constants";
import { registrationPhoneError } from "../../../services/account/inputRules";
import {
  rtlText,
  SVButton,
  SVIcon,
  type SVIconName,
  SVKeyboardForm,
  SVTextField,
  themedStyles,
  useDarkMode,
  useSVTheme,
} from "../../../ui";
import { getInstalledAppIdentity } from "../../updates/installedApp";
import { PasswordEye } from "../PasswordEye";
import { typedReferralCode } from "../referralCode";
import { AuthContactSupport } from "./AuthContactSupport";
import { RegisterProfileFields } from "./RegisterProfileFields";
import type { SignIn } from "./useSignIn";

interface ModeTexts {
  title: string;
  headerIcon: SVIconName;
  submit: string;
  submitIcon: SVIconName;
  link: string;
  /**
   * The mode that the link at the bottom opens, so it has to agree with what `link` says.
   */
  linkMode: SignInMode;
}

/**
 * The `Record` type makes a new mode fail to compile until it has its texts here. Login and
 * registration link to each other, and the password change links back to login. Nothing in this
 * table leads to the password change: a separate button, shown in login mode, does that.
 */
const MODE_TEXTS: Readonly<Record<SignInMode, ModeTexts>> = {
  login: {
    title: "تسجيل الدخول",
    headerIcon: "shield-checkmark",
    submit: "تسجيل الدخول",
    submitIcon: "log-in-outline",
    link: "ليس لديك حساب؟ أنشئ حسابًا جديدًا",
    linkMode: "register",
  },
  register: {
    title: "إنشاء حساب جديد",
    headerIcon: "person-add",
    submit: "إنشاء الحساب",
    submitIcon: "person-add-outline",
    link: "لديك حساب؟ انتقل لتسجيل الدخول",
    linkMode: "login",
  },
  password_reset: {
    title: "تغيير كلمة المرور",
    headerIcon: "key",
    submit: "تغيير كلمة المرور",
    submitIcon: "key-outline",
    link: "العودة لتسجيل الدخول",
    linkMode: "login",
  },
};

/**
 * The component keeps no form state, so a change of mode or an emptied field in `useSignIn` shows
 * up here without any syncing. What it does own is the scroll position, through the ref.
 */
export function SignInForm({ signIn }: { signIn: SignIn }) {
  const { mode, form, isBusy, isPasswordVisible, change } = signIn;
  const { colors } = useSVTheme();
  const styles = getStyles(useDarkMode());
  const texts = MODE_TEXTS[mode];
  const isRegistering = mode === AUTH_MODES.REGISTER;
  const isResetting = mode === AUTH_MODES.PASSWORD_RESET;
  const { versionName, versionCode } = getInstalledAppIdentity();
  // Stays undefined if no listed country has the form's key. The code is shown beside the number
  // just while registering, where the field holds the number without it. In the other modes the
  // code may be part of the typed number, as in 966512345678.
  const dialCode = AUTH_COUNTRIES.find(({ key }) => key === form.country)?.dialCode;
  // Holds back the error until nine characters are there, so that a half-typed number isn't marked
  // as wrong: "77123" shows nothing, while a wrong number of nine digits shows its error at once.
  // In the other modes a wrong number is reported by the alert on submitting.
  const isPhoneComplete = isRegistering && form.phone.length >= 9;
  const scrollView = useRef<ScrollView>(null);
  // Shared by the button and the keyboard's "go" key, so both ways of sending follow the same
  // rules.
  const submit = () => {
    // `handleMainSubmit` returns null both when the form was sent and when a request is already
    // running, and neither case should move the page. A wrong phone or password comes back without
    // `isInProfile`, so it doesn't scroll either. A missing name while registering does.
    if (!signIn.handleMainSubmit()?.isInProfile) return;
    // Otherwise the browser scrolls back to the focused button when the alert is closed.
    dismissKeyboard();
    // The profile fields are drawn above the phone field, so offset 0 brings them into view. The
    // ref is null until the scroll view is mounted, hence the optional call.
    scrollView.current?.scrollTo({ y: 0 });
  };

  // The form's content is a function because `SVKeyboardForm` supplies the focus handler, which
  // each input has to receive to take part in the keyboard handling.
  return (
    <SVKeyboardForm scrollRef={scrollView} contentContainerStyle={styles.content}>
      {(onFieldFocus) => {
        // Spread first into each text field below, so that the props written after it can add to
        // it or override it. Locking the inputs keeps the visible values equal to those being
        // sent.
        const field = { ltr: true, onFocus: onFieldFocus, editable: !isBusy };
        // Used for the password and its confirmation alike, so the single eye button shows or
        // hides both. Automatic capitals and corrections are off because they would silently
        // change what the user types.
        const password = {
          ...field,
          secureTextEntry: !isPasswordVisible,
          autoCapitalize: "none",
          autoCorrect: false,
        } as const;
        // Belongs to whichever field comes last: the password in login mode, the confirmation in
        // the two others. In those modes the password field gets `false` spread into it, which
        // adds no props, so "go" can't send the form before the confirmation is reached.
        const last = { returnKeyType: "go", onSubmitEditing: submit } as const;
        // The parts that depend on the mode are the profile fields (registering), the confirmation
        // (all but login) and the forgotten-password button (login). The button for the earlier
        // request depends instead on `approvalRequest`, so it appears in each mode as long as a
        // request is kept. Pressing it just sets `approvalVisible` again; the request itself isn't
        // drawn here.
        return (
          <View style={styles.column}>
            <AuthContactSupport compact disabled={isBusy} />
            <View style={styles.header}>
              <View style={styles.headerIcon}>
                <SVIcon name={texts.headerIcon} size={34} color={colors.primary} />
              </View>
              <Text style={styles.title}>{texts.title}</Text>
              <Text style={styles.subtitle}>
                الإصدار {versionName} · البناء {versionCode}
              </Text>
              {isResetting && <Text style={styles.subtitle}>رقم الحساب وكلمة المرور الجديدة</Text>}
            </View>

            {isRegistering && (
              <RegisterProfileFields
                onFieldFocus={onFieldFocus}
                disabled={isBusy}
                name={form.name}
                businessName={form.businessName}
                country={form.country}
                region={form.region}
                referralCode={form.referralCode}
                onNameChange={(name) => change({ name })}
                onBusinessNameChange={(businessName) => change({ businessName })}
                onCountryChange={signIn.pickCountry}
                onRegionChange={(region) => change({ region })}
                onReferralCodeChange={(code) => change({ referralCode: typedReferralCode(code) })}
              />
            )}

            <SVTextField
              {...field}
              icon="call-outline"
              placeholder="رقم الهاتف"
              keyboardType="phone-pad"
              value={form.phone}
              onChangeText={signIn.handlePhoneInput}
              error={isPhoneComplete ? registrationPhoneError(form.phone, form.country) : undefined}
              trailing={isRegistering ? <Text style={styles.dialCode}>{dialCode}</Text> : undefined}
            />
            <SVTextField
              {...password}
              {...(mode === AUTH_MODES.LOGIN && last)}
              icon="lock-closed-outline"
              placeholder={isResetting ? "كلمة المرور الجديدة" : "كلمة المرور"}
              hint={mode === AUTH_MODES.LOGIN ? undefined : "8 أحرف على الأقل، مع حرف ورقم."}
              value={form.password}
              onChangeText={(value) => change({ password: value })}
              trailing={
                <PasswordEye
                  label="كلمة المرور"
                  isHidden={!isPasswordVisible}
                  disabled={isBusy}
                  onPress={signIn.togglePassword}
                />
              }
            />
            {mode !== AUTH_MODES.LOGIN && (
              <SVTextField
                {...password}
                {...last}
                icon="shield-checkmark-outline"
                placeholder="تأكيد كلمة المرور"
                value={form.confirmation}
                onChangeText={(confirmation) => change({ confirmation })}
              />
            )}

            <SVButton
              title={texts.submit}
              icon={texts.submitIcon}
              loading={isBusy}
              onPress={submit}
              style={isBusy && styles.busy}
            />
            {mode === AUTH_MODES.LOGIN && (
              <SVButton
                variant="ghost"
                compact
                title="نسيت كلمة المرور؟"
                disabled={isBusy}
                onPress={() => signIn.switchAuthMode(AUTH_MODES.PASSWORD_RESET)}
              />
            )}
            {signIn.approval.approvalRequest && (
              <SVButton
                variant="secondary"
                icon="time-outline"
                title="متابعة الطلب السابق"
                disabled={isBusy}
                onPress={signIn.approval.show}
              />
            )}
            <View style={styles.divider} />
            <SVButton
              variant="ghost"
              title={texts.link}
              disabled={isBusy}
              onPress={() => signIn.switchAuthMode(texts.linkMode)}
            />
          </View>
        );
      }}
    </SVKeyboardForm>
  );
}

/**
 * `flexGrow: 1` with centring places a short login form in the middle of the screen, yet lets the
 * long registration grow beyond it and scroll. The column fills a phone's width and stops at 430
 * on wider screens. The dial code is written left to right so that it isn't reordered within
 * Arabic text.
 */
const getStyles = themedStyles(({ colors, type, space, radius }) =>
  StyleSheet.create({
    content: { flexGrow: 1, justifyContent: "center", padding: space[5] },
    column: { width: "100%", maxWidth: 430, alignSelf: "center", gap: space[3] },
    header: { alignItems: "center", gap: space[1], marginBottom: space[2] },
    headerIcon: {
      width: 70,
      height: 70,
      marginBottom: space[2],
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.xl,
      backgroundColor: colors.primarySoft,
    },
    title: { ...type.title, ...rtlText, color: colors.text, textAlign: "center" },
    subtitle: { ...type.label, ...rtlText, color: colors.textMuted, textAlign: "center" },
    dialCode: { ...type.body, color: colors.textSecondary, writingDirection: "ltr" },
    busy: { opacity: 0.75 },
    divider: { height: 1, backgroundColor: colors.line },
  }),
);
