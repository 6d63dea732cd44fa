/*
 * Shows a result's picture together with the state of its download. The address comes from the
 * record and from the shared state of the copies; a cover on top shows the progress or a broken
 * picture.
 */
import { useState } from "react";
import { StyleSheet, View, type ImageStyle, type StyleProp } from "react-native";
import { SVIcon, SVStoredImage, useSVTheme } from "../../../../ui";
import type { AiResultRecord } from "../library/aiResultRepository";
import { useIsCopyComing, useResultCopy } from "../library/resultCopies";
import { CopyProgress } from "./CopyProgress";

interface ResultPictureProps {
  image: AiResultRecord & { url: string };
  style?: StyleProp<ImageStyle>;
}

/** Shows the copy on the phone, so that the picture is downloaded once. The link is only used if there can be no copy. */
export function ResultPicture({ image, style }: ResultPictureProps) {
  const { colors } = useSVTheme();
  const { localUri, url } = image;
  const isComing = useIsCopyComing(image);
  const share = useResultCopy(url)?.share;
  // While a copy is coming, the address is empty, since showing the link would download the
  // picture a second time.
  const shown = localUri ?? (isComing ? "" : url);
  // Holds the address that failed, not just a yes or no. When `shown` changes from the link to the
  // copy, the two differ and the broken sign disappears without a reset.
  const [broken, setBroken] = useState("");
  return (
    <View>
      <SVStoredImage uri={shown} style={style} onError={() => setBroken(shown)} />
      {shown && broken === shown ? (
        <View style={styles.cover}>
          <SVIcon name="image-outline" size={22} color={colors.textMuted} />
        </View>
      ) : null}
      {isComing ? (
        <View style={styles.cover}>
          <CopyProgress share={share} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    pointerEvents: "none",
  },
});
