/*
 * Draws the modal form for changing the account password from the object that usePasswordChange
 * returns, and keeps no state of its own. Typed text goes out through the hook's setters and comes
 * back as the field values, and the save button starts the hook's checks and request. While busy
 * is true the fields, the cancel button and the backdrop are locked, so the form stays as it was
 * sent until the reply arrives.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVButton, SVKeyboardForm, SVSafeModal, SVText } from "../../../ui";
import { PasswordField } from "./PasswordField";
import type { PasswordChange } from "./usePasswordChange";

export function PasswordChangeSheet({ password }: { password: PasswordChange }) {
  const { busy, error } = password;
  return (
    <SVSafeModal
      label="تغيير كلمة المرور"
      visible={password.open}
      presentation="center"
      animationType="fade"
      keyboardDismissFirst
      dismissOnBackdrop={!busy}
      onRequestClose={password.close}
      contentStyle={[styles.card, error ? styles.withError : null]}
    >
      <SVKeyboardForm contentContainerStyle={styles.content}>
        {(onFieldFocus) => {
          // The three fields are locked together by busy, and onFieldFocus is passed on so that
          // SVKeyboardForm is told when one of them takes focus.
          const field = { disabled: busy, onFocus: onFieldFocus };
          return (
            <>
              <SVText type="title" role="heading">
                تغيير كلمة المرور
              </SVText>
              <PasswordField
                {...field}
                label="كلمة المرور الحالية"
                value={password.oldPassword}
                onChangeText={password.setOldPassword}
              />
              <PasswordField
                {...field}
                label="كلمة المرور الجديدة"
                value={password.newPassword}
                onChangeText={password.setNewPassword}
              />
              <PasswordField
                {...field}
                label="تأكيد كلمة المرور"
                value={password.confirmPassword}
                onChangeText={password.setConfirmPassword}
              />
              {error ? (
                <SVText color="danger" role="alert">
                  {error}
                </SVText>
              ) : null}
              <SVButton title="حفظ كلمة المرور" loading={busy} onPress={password.save} />
              <SVButton variant="ghost" title="إلغاء" disabled={busy} onPress={password.close} />
            </>
          );
        }}
      </SVKeyboardForm>
    </SVSafeModal>
  );
}

/**
 * The height is 80% of the parent up to a cap: a parent of 500 gives 400, while one of 700 would
 * give 560 and is held to 468. withError comes later in the style array, so its 510 replaces the
 * 468 and leaves 42 more for the message.
 */
const styles = StyleSheet.create({
  card: { maxWidth: 440, height: "80%", maxHeight: 468 },
  withError: { maxHeight: 510 },
  content: { padding: SV_SPACE[5], gap: SV_SPACE[3] },
});
