import { useNavigationBackLayer, type AppNavigation } from "../../../frame/navigation";
import { dismissKeyboard, isKeyboardVisible } from "../../../platform/keyboard";

/**
 * The back button first hides the keyboard, then closes what is open inside the studio, then leaves the studio. The
 * header's button does the same through `navigation.goBack`.
 */
export function useStudioBack(navigation: AppNavigation, leaveInnerStep: () => boolean): void {
  useNavigationBackLayer(navigation, () => {
    if (!isKeyboardVisible()) return leaveInnerStep();
    dismissKeyboard();
    return true;
  });
}
