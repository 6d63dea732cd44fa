import { StyleSheet } from "react-native";
import { ON_FILL } from "../../../ui";
import { Pulse } from "./Pulse";

/** Shown in the query button while the line query is running. */
export function TelecomQueryButtonPulse() {
  return <Pulse cycleMs={820} markStyle={styles.bar} grows="scaleY" restingScale={0.5} />;
}

const styles = StyleSheet.create({
  bar: { width: 4, height: 18, borderRadius: 2, backgroundColor: ON_FILL },
});
