/*
 * Chooses between two views from a single useSignIn state: the approval screen for a visible
 * request, otherwise the sign-in form. Because that state lives here, it outlasts a switch from
 * one view to the other.
 */
import { StatusBar } from "react-native";
import { useNavigationBackLayer, type AppNavigation } from "../../../frame/navigation";
import { useSVTheme } from "../../../ui";
import { ManualAuthApprovalScreen } from "./ManualAuthApprovalScreen";
import { SignInForm } from "./SignInForm";
import { useSignIn, type OnLoginSuccess } from "./useSignIn";

interface LoginScreenProps {
  navigation: AppNavigation;
  onLoginSuccess: OnLoginSuccess;
}

/** Shown while nobody is signed in: sign-in, registration, password reset, and a pending approval request. */
export function LoginScreen({ navigation, onLoginSuccess }: LoginScreenProps) {
  const { statusBarStyle } = useSVTheme();
  const signIn = useSignIn(onLoginSuccess);
  const { approvalRequest, approvalVisible, status } = signIn.approval;
  // Called before the early return below, so back presses go to signIn.goBack in both views and
  // the order of hooks stays the same.
  useNavigationBackLayer(navigation, signIn.goBack);

  // The approval screen cannot be drawn without a request, so the visible flag alone is not
  // enough.
  if (approvalVisible && approvalRequest) {
    return (
      <ManualAuthApprovalScreen
        request={approvalRequest}
        status={status}
        loading={signIn.isBusy}
        onCheck={signIn.handleManualApprovalCheck}
        onBack={signIn.closeApproval}
      />
    );
  }
  return (
    <>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
      <SignInForm signIn={signIn} />
    </>
  );
}
