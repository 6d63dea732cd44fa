/*
 * Lays out the profile inputs of a new account and holds none of their state: values come in as
 * props, and each change leaves through its own callback. Names and the referral code are text
 * fields that share one set of props, while country and region are picked from lists. Hints and
 * length caps guide the typing, but nothing is validated here. disabled locks the text fields and
 * the pickers alike.
 */
import { View, type TextInputProps } from "react-native";
import { REGION_OPTIONS, type AuthCountry } from "../../../services/account/constants";
import { SV_SPACE, SVText, SVTextField } from "../../../ui";
import { REFERRAL_CODE_LENGTH } from "../referralCode";
import type { Region } from "./formRules";
import { AuthChoiceField } from "./AuthChoiceField";
import { AuthCountryPicker } from "./AuthCountryPicker";

/**
 * Renames title to label, the shape that AuthChoiceField expects, once when the module loads.
 */
const REGION_CHOICES = REGION_OPTIONS.map(({ key, title }) => ({ key, label: title }));

interface RegisterProfileFieldsProps {
  /**
   * Given to the text fields only. The pickers take no typing and put the keyboard away when they
   * open.
   */
  onFieldFocus: TextInputProps["onFocus"];
  name: string;
  businessName: string;
  country: AuthCountry;
  /**
   * May be empty until the user picks one, whereas country must have a value from the start.
   */
  region: Region | "";
  referralCode: string;
  onNameChange: (name: string) => void;
  onBusinessNameChange: (name: string) => void;
  onCountryChange: (country: AuthCountry) => void;
  onRegionChange: (region: Region) => void;
  /**
   * Receives the text as the field reports it. autoCapitalize only steers the on-screen keyboard,
   * so pasted text can still hold small letters. The length cap of 19 fits "SV-" and 16 more
   * characters.
   */
  onReferralCodeChange: (code: string) => void;
  disabled?: boolean;
}

/** The profile fields of a new account. */
export function RegisterProfileFields(props: RegisterProfileFieldsProps) {
  const { onFieldFocus, disabled = false } = props;
  // Text fields are locked through editable, the reverse of disabled, while the pickers take
  // disabled as it is.
  const field = { onFocus: onFieldFocus, editable: !disabled, autoCorrect: false };
  return (
    <>
      <SVTextField
        {...field}
        icon="person-outline"
        placeholder="الاسم الرباعي بالعربية"
        hint="اكتب أربعة أسماء على الأقل، بحروف عربية فقط."
        autoCapitalize="words"
        maxLength={120}
        value={props.name}
        onChangeText={props.onNameChange}
      />
      <SVTextField
        {...field}
        icon="person-circle-outline"
        placeholder="الاسم الظاهر"
        hint="الاسم الذي يراه الآخرون في التطبيق والتحويلات."
        autoCapitalize="words"
        maxLength={80}
        value={props.businessName}
        onChangeText={props.onBusinessNameChange}
      />
      <Labelled label="الدولة">
        <AuthCountryPicker disabled={disabled} country={props.country} onChange={props.onCountryChange} />
      </Labelled>
      <Labelled label="المنطقة المالية">
        <AuthChoiceField
          disabled={disabled}
          label="المنطقة المالية"
          value={props.region}
          options={REGION_CHOICES}
          onChange={props.onRegionChange}
        />
      </Labelled>
      <SVTextField
        {...field}
        ltr
        icon="gift-outline"
        placeholder="رمز الإحالة (اختياري)"
        autoCapitalize="characters"
        maxLength={REFERRAL_CODE_LENGTH}
        value={props.referralCode}
        onChangeText={props.onReferralCodeChange}
      />
    </>
  );
}

interface LabelledProps {
  label: string;
  children: React.ReactNode;
}

/**
 * Needed around the pickers because AuthChoiceField shows its own label in the field only as a
 * prompt. Once something is picked, this caption is what names the field to the eye.
 */
function Labelled({ label, children }: LabelledProps) {
  return (
    <View style={{ gap: SV_SPACE[2] }}>
      <SVText type="label" color="textSecondary">
        {label}
      </SVText>
      {children}
    </View>
  );
}
