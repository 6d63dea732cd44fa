import { StyleSheet, View } from "react-native";
import { showAlert } from "../../../platform/alert";
import { sanitizeAuthError } from "../../../services/account/inputRules";
import type { UserInfo } from "../../../services/account/userInfo";
import { nameText, row, SV_SPACE, SVButton, SVCopyValue, SVSurface, SVText, SVTextField } from "../../../ui";
import { countryName, discountText, displayName } from "./accountFacts";
import { Detail } from "./Detail";
import type { useBusinessProfileEditor } from "./useBusinessProfileEditor";

interface DetailsCardProps {
  isDarkMode: boolean;
  user: UserInfo | null;
  editor: ReturnType<typeof useBusinessProfileEditor>;
  onFieldFocus: () => void;
}

export function DetailsCard({ isDarkMode, user, editor, onFieldFocus }: DetailsCardProps) {
  const discount = discountText(user);

  const saveName = () =>
    editor.save().catch((error: Error) => {
      showAlert("تعذر الحفظ", sanitizeAuthError(error.message, "تعذر حفظ الاسم الظاهر."));
    });

  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <View style={styles.heading}>
        <SVText isDarkMode={isDarkMode} type="section">
          الاسم الظاهر
        </SVText>
        <SVButton
          isDarkMode={isDarkMode}
          variant="ghost"
          compact
          title={editor.editing ? "إلغاء" : "تعديل"}
          disabled={editor.saving}
          onPress={editor.editing ? editor.cancel : editor.toggle}
        />
      </View>
      {editor.editing ? (
        <View style={styles.editor}>
          <SVTextField
            isDarkMode={isDarkMode}
            aria-label="تعديل الاسم الظاهر"
            placeholder="الاسم الظاهر"
            hint="يظهر هذا الاسم في الرئيسية والتحويلات."
            maxLength={80}
            autoCorrect={false}
            editable={!editor.saving}
            onFocus={onFieldFocus}
            value={editor.draft}
            onChangeText={editor.setDraft}
          />
          <SVButton isDarkMode={isDarkMode} compact title="حفظ" loading={editor.saving} onPress={saveName} />
        </View>
      ) : (
        <SVText isDarkMode={isDarkMode} selectable style={styles.name}>
          {displayName(user)}
        </SVText>
      )}
      <Detail isDarkMode={isDarkMode} label="الاسم الكامل" value={user?.name} />
      <Detail isDarkMode={isDarkMode} label="رقم الهاتف" value={user?.phone} />
      <Detail isDarkMode={isDarkMode} label="الدولة" value={countryName(user)} />
      {discount ? <Detail isDarkMode={isDarkMode} label="خصم الحساب" value={discount} /> : null}
      <SVCopyValue isDarkMode={isDarkMode} prominent label="رقم الحساب" value={user?.id} />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[3] },
  heading: { ...row, justifyContent: "space-between" },
  name: { ...nameText, fontWeight: "800" },
  editor: { gap: SV_SPACE[3] },
});
