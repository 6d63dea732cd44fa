/*
 * Draws the camera picture with a frame over it and hands the camera to useSteadyReading, which
 * starts to read once the camera reports that it is ready. Successful readings and the time limit
 * end the scan in that hook; only a camera failure ends it from here.
 */
import { useRef } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import type { OpenScan } from "../../../../platform/native/SarvoNumberScanner";
import { TextCamera, type TextCameraHandle } from "../../../../platform/textCamera";
import { makeStyles, SV_SPACE, SVText } from "../../../../ui";
import { FRAME } from "./steadyReading";
import { useSteadyReading } from "./useSteadyReading";

/** The height that the sheet needs besides the picture, for small screens. */
const ROOM_FOR_REST = 310;

/** The live picture with the frame for the number. */
export function ScannerCamera({ scan }: { scan: OpenScan }) {
  const camera = useRef<TextCameraHandle>(null);
  const { onCameraReady } = useSteadyReading(camera, scan);
  const styles = useStyles();
  const window = useWindowDimensions();
  // The picture is 3:4, so its width is three quarters of the height left over. In a window 640
  // high, 330 remain and the picture is at most 247.5 wide, even if the screen has more room at
  // the sides.
  const width = Math.min(window.width - 2 * SV_SPACE.page, (window.height - ROOM_FOR_REST) * 0.75);

  // The message travels with the scan's reply to the caller, which can show it after the sheet has
  // closed.
  const failed = () =>
    scan.end({
      errorCode: "CAMERA_FAILED",
      message: "تعذر فتح الكاميرا. أغلق التطبيق الآخر الذي يستخدمها ثم حاول مرة أخرى.",
    });
  return (
    <>
      <SVText color="textSecondary" align="center">
        {scan.options.hint}
      </SVText>
      <View style={[styles.picture, { width }]}>
        <TextCamera ref={camera} onReady={onCameraReady} onFailure={failed} style={styles.camera} />
        <View style={styles.frame} />
      </View>
    </>
  );
}

/**
 * The drawn frame comes from the same FRAME that textInFrame filters by, so the agent sees exactly
 * what counts. A width of 0.92 gives 4% at the left, a height of 0.24 gives 38% at the top.
 */
const useStyles = makeStyles(({ colors, radius }) =>
  StyleSheet.create({
    picture: { alignSelf: "center", aspectRatio: 3 / 4 },
    camera: { flex: 1 },
    frame: {
      position: "absolute",
      left: `${50 * (1 - FRAME.width)}%`,
      top: `${50 * (1 - FRAME.height)}%`,
      width: `${100 * FRAME.width}%`,
      height: `${100 * FRAME.height}%`,
      borderWidth: 3,
      borderColor: colors.accent,
      borderRadius: radius.sm,
      pointerEvents: "none",
    },
  }),
);
