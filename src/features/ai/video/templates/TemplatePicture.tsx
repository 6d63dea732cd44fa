/*
 * Shows a template's still picture, or a camera icon if it has none, as one pressable area. The
 * play mark appears only if there is a sample video, but a press is reported either way, so the
 * caller has to deal with a template without one.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, ON_FILL, SVIcon, SVPressable, SVStoredImage, useSVTheme } from "../../../../ui";
import {
  getTemplatePreview,
  getTemplateThumb,
  getTemplateTitle,
  type AiVideoTemplate,
} from "../catalog/templates";

interface TemplatePictureProps {
  template: AiVideoTemplate;
  onPreview: () => void;
}

/** A press plays the template's sample video. */
export function TemplatePicture({ template, onPreview }: TemplatePictureProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const picture = getTemplateThumb(template);
  return (
    <SVPressable aria-label={`معاينة ${getTemplateTitle(template)}`} onPress={onPreview} style={styles.frame}>
      {picture ? (
        <SVStoredImage uri={picture} style={StyleSheet.absoluteFill} />
      ) : (
        <SVIcon name="videocam-outline" size={34} color={colors.textMuted} />
      )}
      {getTemplatePreview(template) ? (
        <View style={styles.play}>
          <SVIcon name="play" size={22} color={ON_FILL} />
        </View>
      ) : null}
    </SVPressable>
  );
}

/**
 * The picture fills the frame outside the layout, so the play mark stays centred and, coming
 * later, lies on top. The hidden overflow cuts the picture to the round corners. The left padding
 * of 3 moves the play icon 1.5 to the right of the circle's centre.
 */
const useStyles = makeStyles(({ colors, radius }) =>
  StyleSheet.create({
    frame: {
      height: 172,
      alignItems: "center",
      justifyContent: "center",
      overflow: "hidden",
      borderRadius: radius.md,
      backgroundColor: colors.surfaceInteractive,
    },
    play: {
      width: 48,
      height: 48,
      alignItems: "center",
      justifyContent: "center",
      paddingLeft: 3,
      borderRadius: radius.pill,
      backgroundColor: colors.overlay,
    },
  }),
);
