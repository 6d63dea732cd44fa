/*
 * Catches errors thrown while its children are drawn and shows a dark page with a retry button in
 * their place. React first calls `getDerivedStateFromError`, which switches to that page, then
 * `componentDidCatch`, which records the failure and starts `checkForFix`. The button runs
 * `tryAgain`, which returns to the children unless `restartOnFix` gives true.
 */
import { Component, type ErrorInfo, type ReactNode } from "react";
import { StatusBar, View } from "react-native";
import { checkForFix, restartOnFix } from "../../features/updates/ota/crashFix";
import { recordOtaStartupFailure } from "../../features/updates/ota/startupFailure";
import { Text } from "../../platform/Text";
import { SV_COLOR, SVButton, SVIcon } from "../../ui";
import { navigatorFallbackStyles as styles } from "./appNavigatorStyles";

interface State {
  /**
   * The error is wrapped in an object so that a thrown null or undefined still counts as caught.
   */
  caught: { error: unknown } | null;
}

/** Around the signed-in shell. If a screen can't be drawn, the user can try again while the rest of the app runs. */
export class ErrorBoundary extends Component<{ children: ReactNode }, State> {
  state: State = { caught: null };

  static getDerivedStateFromError(error: unknown): State {
    return { caught: { error } };
  }

  componentDidCatch(error: unknown, info: ErrorInfo) {
    recordOtaStartupFailure();
    void checkForFix();
    console.error("ErrorBoundary error:", error, info);
  }

  tryAgain = async () => {
    // With `caught` cleared, `render` returns the children, which mount anew. If they throw again,
    // this page comes back.
    if (!(await restartOnFix())) this.setState({ caught: null });
  };

  render() {
    const { caught } = this.state;
    if (!caught) return this.props.children;
    return (
      <View style={styles.page}>
        <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
        <SVIcon name="alert-circle-outline" size={54} color={SV_COLOR.dark.danger} />
        <Text style={styles.title}>حدث خطأ داخلي غير متوقع</Text>
        <Text style={styles.text}>يمكنك إعادة المحاولة دون فقد بياناتك المحلية.</Text>
        <Text style={styles.error} numberOfLines={6}>
          {String(caught.error)}
        </Text>
        <SVButton
          isDarkMode
          icon="refresh-outline"
          title="إعادة المحاولة"
          onPress={() => void this.tryAgain()}
          style={styles.button}
        />
      </View>
    );
  }
}
