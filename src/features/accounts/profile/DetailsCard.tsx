/*
 * Shows the account's details, with the display name either as a line with an edit button or as a
 * text field with save and cancel. The editor comes from the parent and holds the draft and the
 * flags, so this card has no state of its own. Saving goes to editor.save, and its rejection ends
 * here as an alert.
 */
import { StyleSheet, View } from "react-native";
import { showAlert } from "../../../platform/alert";
import { sanitizeAuthError } from "../../../services/account/inputRules";
import type { UserInfo } from "../../../services/account/userInfo";
import { row, SV_SPACE, SVButton, SVCopyValue, SVSurface, SVTextField } from "../../../ui";
import { countryName, discountText, displayName } from "./accountFacts";
import { Detail } from "./Detail";
import type { useBusinessProfileEditor } from "./useBusinessProfileEditor";

interface DetailsCardProps {
  /**
   * While it is null, the lines that read it directly get undefined, which Detail shows as a dash.
   */
  user: UserInfo | null;
  /**
   * Typed from the hook's result, so a change to what the hook returns is checked here too.
   */
  editor: ReturnType<typeof useBusinessProfileEditor>;
  /**
   * Passed on to the text field, which calls it when it gains focus.
   */
  onFieldFocus: () => void;
}

export function DetailsCard({ user, editor, onFieldFocus }: DetailsCardProps) {
  // The empty text means no discount, and the line is then left out instead of showing a dash.
  const discount = discountText(user);

  // save throws for an invalid name as well as for a refused change. Without this catch, either
  // would become an unhandled rejection, because the button's onPress doesn't wait for the
  // promise.
  const saveName = () =>
    editor.save().catch((error: Error) => {
      // The message passes through sanitizeAuthError, with a general text as its second argument,
      // before the user sees it.
      showAlert("تعذر الحفظ", sanitizeAuthError(error.message, "تعذر حفظ الاسم الظاهر."));
    });

  return (
    <SVSurface bordered style={styles.card}>
      {editor.editing ? (
        <View style={styles.editor}>
          <SVTextField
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
            <SVButton compact title="حفظ" loading={editor.saving} onPress={saveName} style={styles.choice} />
            <SVButton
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
        <Detail label="الاسم الظاهر" value={displayName(user)}>
          <SVButton compact variant="ghost" title="تعديل" onPress={editor.toggle} />
        </Detail>
      )}
      <Detail label="الاسم الكامل" value={user?.name} />
      <Detail label="رقم الهاتف" value={user?.phone} ltr />
      <Detail label="الدولة" value={countryName(user)} />
      {discount ? <Detail label="خصم الحساب" value={discount} /> : null}
      <SVCopyValue prominent label="رقم الحساب" value={user?.id} />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[3] },
  editor: { gap: SV_SPACE[3] },
  choices: { ...row, gap: SV_SPACE[2] },
  choice: { flex: 1 },
});
