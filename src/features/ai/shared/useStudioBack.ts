import { useNavigationBackLayer, type AppNavigation } from "../../../frame/navigation";
import { dismissKeyboard, isKeyboardVisible } from "../../../platform/keyboard";

/**
 * Going back hides the keyboard, then leaves what is open inside the studio, and only then the studio itself. The
 * header's button takes the same way through `navigation.goBack`.
 */
export function useStudioBack(navigation: AppNavigation, leaveInnerStep: () => boolean): void {
  useNavigationBackLayer(navigation, () => {
    if (!isKeyboardVisible()) return leaveInnerStep();
    dismissKeyboard();
    return true;
  });
}
