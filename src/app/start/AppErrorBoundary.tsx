/*
 * Catches errors thrown while its children render, saves them, and draws the crash screen in place
 * of the children.
 */
import { Component, type ErrorInfo, type ReactNode } from "react";
import { CrashScreen } from "./CrashScreen";
import { saveRuntimeError } from "./runtimeErrors";

const SOURCE = "react_render_error";

interface State {
  /**
   * The wrapper object tells "nothing caught" from a thrown `null` or `undefined`.
   */
  caught: { error: unknown } | null;
  componentStack?: string;
}

/** Replaces the app with the crash screen when drawing it failed outside the signed-in shell. */
export class AppErrorBoundary extends Component<{ children: ReactNode }, State> {
  state: State = { caught: null };

  static getDerivedStateFromError(error: unknown): State {
    return { caught: { error } };
  }

  /**
   * React supplies the component stack only here, after the fallback is drawn, so the crash screen
   * first appears without it and is then drawn again.
   */
  componentDidCatch(error: unknown, info: ErrorInfo) {
    const componentStack = info.componentStack ?? "";
    this.setState({ componentStack });
    void saveRuntimeError(SOURCE, error, { componentStack });
  }

  render() {
    const { caught, componentStack } = this.state;
    if (!caught) return this.props.children;
    return (
      <CrashScreen
        source={SOURCE}
        title="تم التقاط خطأ داخل واجهة التطبيق"
        error={caught.error}
        info={{ componentStack }}
      />
    );
  }
}
