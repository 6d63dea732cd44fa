/*
 * Asks for a style's name in a centred dialog and hands the typed text to `onSave`. The outer
 * component owns the modal and decides when it may close. The inner form owns the text and the two
 * kinds of failure: a thrown error, and a `false` result that is explained by the parent's
 * `failure`. Only a save that resolves to true closes the dialog with `onClose(true)`.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { errorText } from "../../../../lib/errors";
import { row, SV_SPACE, SVButton, SVSafeModal, SVText, SVTextField } from "../../../../ui";
import { compositionStyleName, MAX_STYLE_NAME_LENGTH } from "../library/styleItem";

interface MusicCompositionSaveDialogProps {
  visible: boolean;
  /**
   * Gets true only after `onSave` has resolved to true. Cancelling or dismissing the dialog passes
   * false.
   */
  onClose: (isSaved: boolean) => void;
  /** Resolves to true once the style is saved. Otherwise `failure` says why not. */
  onSave: (name: string) => Promise<boolean>;
  busy: boolean;
  /** Why the style couldn't be saved. */
  failure?: string;
}

/** Asks for the name under which a style is saved. */
export function MusicCompositionSaveDialog(props: MusicCompositionSaveDialogProps) {
  const { visible, busy, onClose } = props;
  return (
    <SVSafeModal
      label="حفظ النمط"
      visible={visible}
      presentation="center"
      keyboardDismissFirst
      onRequestClose={() => {
        // A close request during a save is dropped, so the form is still there to show how the
        // save ended.
        if (!busy) onClose(false);
      }}
      contentStyle={styles.card}
    >
      {visible ? <NameForm {...props} /> : null}
    </SVSafeModal>
  );
}

/** Mounted each time that the dialog opens, so its field starts empty. */
function NameForm({ onClose, onSave, busy, failure = "" }: MusicCompositionSaveDialogProps) {
  const [name, setName] = useState("");
  // Text of a thrown error. It takes precedence over `failure` below the field, and typing clears
  // both.
  const [problem, setProblem] = useState("");
  // `failure` may be older than the dialog.
  const [hasFailed, setFailed] = useState(false);

  async function save(): Promise<void> {
    // The keyboard's done key also calls this, so the check can't be left to the button alone.
    if (busy) return;
    try {
      // The name is converted inside the `try`, so an error thrown for the name is shown below the
      // field in the same way as one from `onSave`.
      const isSaved = await onSave(compositionStyleName(name));
      setFailed(!isSaved);
      if (isSaved) onClose(true);
    } catch (refusal) {
      setProblem(errorText(refusal, ""));
    }
  }

  return (
    <View style={styles.form}>
      <SVText type="section" role="heading">
        حفظ النمط
      </SVText>
      <SVTextField
        aria-label="اسم النمط"
        placeholder="اسم النمط"
        value={name}
        onChangeText={(typed) => {
          setName(typed);
          setProblem("");
          setFailed(false);
        }}
        error={problem || (hasFailed ? failure : "")}
        hint={`${name.length}/${MAX_STYLE_NAME_LENGTH}`}
        maxLength={MAX_STYLE_NAME_LENGTH}
        editable={!busy}
        returnKeyType="done"
        onSubmitEditing={() => void save()}
      />
      <View style={styles.buttons}>
        <SVButton title="حفظ" loading={busy} onPress={() => void save()} style={styles.button} />
        <SVButton
          title="إلغاء"
          variant="secondary"
          disabled={busy}
          onPress={() => onClose(false)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: 360 },
  form: { gap: SV_SPACE[3], padding: SV_SPACE[5] },
  buttons: { ...row, gap: SV_SPACE[2] },
  button: { flex: 1 },
});
