/*
 * Puts together the profile page from the identity card, the details card and the referral code.
 * The user comes from the app's context and goes down to both cards, and the name editor is
 * created here because the back handling needs it as well as the details card.
 */
import { StyleSheet } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { getAccountScope } from "../../../services/session/accountScope";
import { SV_SPACE, SVKeyboardForm } from "../../../ui";
import { ReferralCodeSection } from "../referral/ReferralCodeSection";
import { DetailsCard } from "./DetailsCard";
import { IdentityCard } from "./IdentityCard";
import { useBusinessProfileEditor } from "./useBusinessProfileEditor";

export function ProfileScreen({ navigation }: ScreenProps) {
  const { userInfo, setUserInfo } = useApp();
  const editor = useBusinessProfileEditor(userInfo, setUserInfo);
  // Used as the section's key too, so a change of account mounts a fresh referral section instead
  // of reusing the old one's state.
  const scope = getAccountScope(userInfo);

  // cancel does nothing during a save, so the editor then stays open, yet this still returns true.
  const closeEditor = () => {
    editor.cancel();
    return true;
  };
  useNavigationBackLayer(navigation, closeEditor, editor.editing);

  return (
    <SVKeyboardForm contentContainerStyle={styles.content}>
      {(onFieldFocus) => (
        <>
          <IdentityCard user={userInfo} setUserInfo={setUserInfo} />
          <DetailsCard user={userInfo} editor={editor} onFieldFocus={onFieldFocus} />
          <ReferralCodeSection key={scope} accountKey={scope} />
        </>
      )}
    </SVKeyboardForm>
  );
}

const styles = StyleSheet.create({ content: { padding: SV_SPACE.page, gap: SV_SPACE[3] } });
