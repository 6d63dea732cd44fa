/*
 * Lets the reading of text be tried without a camera. Typing changes only `written`, a press on
 * the button copies it to `shown`, and `readLines` returns what is in `shown`, so text typed since
 * the last press isn't seen. Both are refs, as nothing on the screen depends on them. The
 * permission comes from the sandbox's settings.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from "react";
import { Button, StyleSheet, TextInput, View } from "react-native";
import type { CameraAnswer, TextCameraProps } from "./textCameraTypes";
import { requestSandboxPermission, sandboxSettings } from "./web/sandboxControls";

export type { CameraAnswer, SeenWord, TextCameraHandle } from "./textCameraTypes";

export async function isCameraAllowed(): Promise<boolean> {
  return sandboxSettings().cameraPermission === "granted";
}

export async function requestCamera(): Promise<CameraAnswer> {
  // A plain "refused" doesn't occur here: whatever isn't granted counts as refused for good.
  return requestSandboxPermission("cameraPermission") === "granted" ? "granted" : "refused-for-good";
}

/** Stand-in for the camera: after a press on the button, it sees the text that was typed here. */
export function TextCamera({ ref, onReady, style }: TextCameraProps) {
  const written = useRef("");
  const shown = useRef("");
  // Lets the effect run only once and still call the `onReady` of the latest render.
  const reportReady = useEffectEvent(onReady);

  useEffect(() => reportReady(), []);
  useImperativeHandle(ref, () => ({
    async readLines() {
      // Every word is placed at the picture's centre, so only the line breaks tell lines apart. A
      // blank line gives one word without text.
      const words = (line: string) => line.split(/\s+/).map((text) => ({ text, x: 0.5, y: 0.5 }));
      return shown.current.split("\n").map(words);
    },
  }));

  return (
    <View style={[style, styles.table]}>
      <TextInput
        multiline
        placeholder="اكتب النص الذي تقرؤه الكاميرا"
        onChangeText={(text) => {
          written.current = text;
        }}
        style={styles.paper}
        testID="scanner-text"
      />
      <View style={styles.button}>
        <Button
          title="قراءة"
          onPress={() => {
            shown.current = written.current;
          }}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  table: { justifyContent: "center", padding: 24, backgroundColor: "#3A3F4D" },
  paper: { height: 76, padding: 12, textAlign: "center", color: "#000000", backgroundColor: "#FFFFFF" },
  button: { position: "absolute", bottom: 24, left: 24, right: 24 },
});
