/*
 * Asks the renderer to draw the current design and shows the result as two stacked images in a
 * frame shaped like the picture. The design and a sample of the lyrics form one request, and its
 * JSON is the key of the inner component. A changed request therefore mounts a new component with
 * its own drawing, and the old one's cleanup deletes its files.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { deleteFilesQuietly } from "../../../../files/workingFiles";
import { errorText } from "../../../../lib/errors";
import { makeStyles, SVSpinner, SVStoredImage, SVText, useSVTheme } from "../../../../ui";
import { previewLyricStyleAsync, type LyricStylePreview, type LyricStyleRequest } from "../renderer";
import { lyricVideoDesign, type LyricVideoOptions } from "../videoOptions";
import { previewFrame } from "./pictureRules";
import { sampleOf } from "./sampleOf";

interface StylePreviewProps {
  form: LyricVideoOptions;
  /** The song's lyrics; empty while they aren't known. */
  lyrics: string;
}

/** A preview of the video, drawn by the renderer itself. */
export function StylePreview({ form, lyrics }: StylePreviewProps) {
  const styles = useStyles();
  const request = { ...lyricVideoDesign(form), sampleText: sampleOf(lyrics) };
  return (
    <View style={styles.preview}>
      <View style={[styles.frame, previewFrame(form.imageWidth, form.imageHeight)]}>
        {request.imageUri ? (
          <DrawnPreview key={JSON.stringify(request)} request={request} />
        ) : (
          <SVText color="textMuted" align="center" style={styles.message}>
            اختر صورة للمعاينة
          </SVText>
        )}
      </View>
      <SVText type="label" color="textMuted" align="center">
        معاينة موضع الكلمات
      </SVText>
    </View>
  );
}

/** The preview of one design. Another design gets a new component. */
function DrawnPreview({ request }: { request: LyricStyleRequest }) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const [layers, setLayers] = useState<LyricStylePreview | null>(null);
  const [error, setError] = useState("");
  // Lets the effect below run once per mount although it reads `request`, which is a new object on
  // each render. The key guarantees that its content stays the same.
  const draw = useEffectEvent(() => previewLyricStyleAsync(request));

  useEffect(() => {
    // Keeps a drawing that ends after the unmount from setting state.
    let isShown = true;
    const drawing = draw();
    drawing.then(
      (drawn) => isShown && setLayers(drawn),
      (failure) => isShown && setError(errorText(failure, "تعذر تجهيز المعاينة.")),
    );
    // Runs for a finished preview too: the promise is already settled then, and both of its files
    // are deleted. A failed drawing has no files, so its error is swallowed here.
    return () => {
      isShown = false;
      // If the preview is closed before it is drawn, its files are deleted as soon as they exist.
      drawing
        .then(({ backgroundUri, wordsUri }) => deleteFilesQuietly([backgroundUri, wordsUri]))
        .catch(() => undefined);
    };
  }, []);

  // The words lie over the background, so their order matters.
  if (layers) {
    return (
      <>
        <SVStoredImage uri={layers.backgroundUri} label="معاينة الفيديو الفعلية" style={styles.layer} />
        <SVStoredImage uri={layers.wordsUri} style={styles.layer} />
      </>
    );
  }
  // An empty error with no layers means that the drawing is still running.
  return error ? (
    <SVText color="danger" align="center" style={styles.message}>
      {error}
    </SVText>
  ) : (
    <SVSpinner label="جاري تحميل المعاينة" size="small" color={colors.primary} />
  );
}

const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    preview: { alignItems: "center", gap: space[2] },
    frame: {
      alignItems: "center",
      justifyContent: "center",
      overflow: "hidden",
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceInteractive,
    },
    layer: { ...StyleSheet.absoluteFill, width: "100%", height: "100%", resizeMode: "stretch" },
    message: { padding: space[3] },
  }),
);
