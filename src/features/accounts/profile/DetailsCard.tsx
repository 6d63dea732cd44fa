import { StyleSheet, View } from "react-native";
import { showAlert } from "../../../platform/alert";
import { sanitizeAuthError } from "../../../services/account/inputRules";
import type { UserInfo } from "../../../services/account/userInfo";
import { row, SV_SPACE, SVButton, SVCopyValue, SVSurface, SVTextField } from "../../../ui";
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
      {editor.editing ? (
        <View style={styles.editor}>
          <SVTextField
            isDarkMode={isDarkMode}
            label="الاسم الظاهر"
            aria-label="تعديل الاسم الظاهر"
            hint="يظهر هذا الاسم في الرئيسية والتحويلات."
            maxLength={80}
            autoCorrect={false}
            editable={!editor.saving}
            onFocus={onFieldFocus}
            value={editor.draft}
            onChangeText={editor.setDraft}
          />
          <View style={styles.choices}>
            <SVButton
              isDarkMode={isDarkMode}
              compact
              title="حفظ"
              loading={editor.saving}
              onPress={saveName}
              style={styles.choice}
            />
            <SVButton
              isDarkMode={isDarkMode}
              compact
              variant="secondary"
              title="إلغاء"
              disabled={editor.saving}
              onPress={editor.cancel}
              style={styles.choice}
            />
          </View>
        </View>
      ) : (
        <Detail isDarkMode={isDarkMode} label="الاسم الظاهر" value={displayName(user)}>
          <SVButton isDarkMode={isDarkMode} compact variant="ghost" title="تعديل" onPress={editor.toggle} />
        </Detail>
      )}
      <Detail isDarkMode={isDarkMode} label="الاسم الكامل" value={user?.name} />
      <Detail isDarkMode={isDarkMode} label="رقم الهاتف" value={user?.phone} ltr />
      <Detail isDarkMode={isDarkMode} label="الدولة" value={countryName(user)} />
      {discount ? <Detail isDarkMode={isDarkMode} label="خصم الحساب" value={discount} /> : null}
      <SVCopyValue isDarkMode={isDarkMode} prominent label="رقم الحساب" value={user?.id} />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[3] },
  editor: { gap: SV_SPACE[3] },
  choices: { ...row, gap: SV_SPACE[2] },
  choice: { flex: 1 },
});
