/*
 * Draws a square tile for a catalogue entry from the best source at hand. A copy on the phone
 * comes first, then a picture shipped with the app, then a tile in the entry's accent colour with
 * its icon or initials. A copy that fails to draw is remembered in state, and the render that
 * follows moves on to the next source.
 */
import { useState } from "react";
import {
  Image,
  StyleSheet,
  View,
  type ImageResizeMode,
  type ImageStyle,
  type StyleProp,
  type ViewStyle,
} from "react-native";
import { asRecord } from "../../../lib/values";
import { ON_FILL, SVIcon, SVStoredImage, SVText } from "../../../ui";
import { accentOf, iconOf } from "./accentAndIcon";
import { DIGITAL_IMAGE_RESIZE_MODE, getItemImageFrame } from "./imageFrame";
import { serviceInitials } from "./serviceInitials";
import { getDigitalImageSource } from "./shippedPictures";
import { useCatalogArtwork } from "./useCatalogArtwork";

export interface ServiceArtworkProps {
  item: object | null;
  /** The side of the box. If it is 0, the item's own size is used. */
  size?: number;
  radius?: number;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ImageStyle>;
  /** Without a picture, the tile may show the item's icon. */
  showFallbackIcon?: boolean;
  resizeMode?: ImageResizeMode;
}

/**
 * Typed as `unknown` so that `includes` accepts whatever value an entry carries.
 */
const RESIZE_MODES: readonly unknown[] = ["cover", "contain", "stretch", "repeat", "center", "none"];
const isResizeMode = (value: unknown): value is ImageResizeMode => RESIZE_MODES.includes(value);

/** The picture of a game, chat app or category: its own, the one that came with the app, or a coloured tile. */
export function ServiceArtwork({
  item,
  size = 64,
  radius = 22,
  iconSize = 24,
  style,
  imageStyle,
  showFallbackIcon = true,
  resizeMode,
}: ServiceArtworkProps) {
  // Holds the address that failed rather than a flag, so a copy with another address is tried
  // without a reset.
  const [failedUri, setFailedUri] = useState("");
  const copy = useCatalogArtwork(item);
  const shipped = getDigitalImageSource(item);
  const { imageResizeMode } = asRecord(item);
  const accent = accentOf(item);
  const icon = showFallbackIcon ? iconOf(item) : null;

  const { width, height } = getItemImageFrame(item);
  // With `size` 0 the shorter side of the entry's frame counts: a frame of 300 by 512 gives a box
  // of 300.
  const side = size || Math.min(width, height);
  // An entry's mode is used only if it is a known one, and the `resizeMode` prop overrides both it
  // and the default.
  const ownMode = isResizeMode(imageResizeMode) ? imageResizeMode : DIGITAL_IMAGE_RESIZE_MODE;
  const picture = [styles.fill, { borderRadius: radius, resizeMode: resizeMode ?? ownMode }, imageStyle];

  function draw() {
    if (copy && copy.uri !== failedUri) {
      return <SVStoredImage uri={copy.uri} style={picture} onError={() => setFailedUri(copy.uri)} />;
    }
    if (shipped) return <Image source={shipped} style={picture} />;
    return (
      <View style={[styles.fill, styles.box, { backgroundColor: accent }]}>
        {icon ? (
          <SVIcon name={icon} size={iconSize} color={ON_FILL} />
        ) : (
          <SVText align="center" ltr style={styles.initials}>
            {serviceInitials(item)}
          </SVText>
        )}
      </View>
    );
  }

  // The two digits after the accent are its opacity, 0x22 of 0xFF or about 13%. They need the
  // six-digit form that `accentOf` ensures. `style` comes last, so a caller can override the box's
  // size and colours.
  return (
    <View
      aria-hidden
      style={[
        styles.box,
        { width: side, height: side, borderRadius: radius, backgroundColor: `${accent}22` },
        style,
      ]}
    >
      {draw()}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: "center", justifyContent: "center", overflow: "hidden" },
  fill: { width: "100%", height: "100%" },
  initials: { color: ON_FILL, fontSize: 18, lineHeight: 24, fontWeight: "900", letterSpacing: 0.5 },
});
