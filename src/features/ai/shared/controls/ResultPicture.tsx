import { StyleSheet, View, type ImageStyle, type StyleProp } from "react-native";
import { SVStoredImage } from "../../../../ui";
import type { AiResultRecord } from "../library/aiResultRepository";
import { useIsCopyComing, useResultCopy } from "../library/resultCopies";
import { CopyProgress } from "./CopyProgress";

interface ResultPictureProps {
  isDarkMode: boolean;
  image: AiResultRecord & { url: string };
  style?: StyleProp<ImageStyle>;
}

/** A picture from its copy on the phone, which comes once; its link is shown only where there can be no copy. */
export function ResultPicture({ isDarkMode, image, style }: ResultPictureProps) {
  const { localUri, url } = image;
  const isComing = useIsCopyComing(image);
  const share = useResultCopy(url)?.share;
  return (
    <View>
      <SVStoredImage uri={localUri ?? (isComing ? "" : url)} style={style} />
      {isComing ? (
        <View style={styles.cover}>
          <CopyProgress isDarkMode={isDarkMode} share={share} />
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
