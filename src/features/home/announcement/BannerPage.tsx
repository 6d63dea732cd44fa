/*
 * Draws one page of the carousel: a picture, a video or a still placeholder for a video, with a
 * shade and an optional link button on top. The page's position decides about the player, since a
 * video that isn't current gets just its poster.
 */
import { useState } from "react";
import { View } from "react-native";
import { openExternalHttpUrl } from "../../../ui/externalAddress";
import { SVPressable, SVStoredImage, SVText } from "../../../ui";
import type { BannerSlide } from "./bannerSlides";
import type { BannerStyles } from "./bannerStyles";
import { BannerVideo, postersOf } from "./BannerVideo";
import { PictureBackdrop } from "./PictureBackdrop";
import { VideoPlaceholder } from "./VideoPoster";

interface BannerPageProps {
  slide: BannerSlide;
  /** True for the visible page. Only this one has a video player. */
  isCurrent: boolean;
  styles: BannerStyles;
}

export function BannerPage({ slide, isCurrent, styles }: BannerPageProps) {
  // The video's key is its address, so a changed address mounts a new BannerVideo with a new
  // player. The shade's keys are the opacities, so the steps have to differ from each other.
  return (
    <>
      {slide.type === "image" ? (
        <BannerPicture slide={slide} styles={styles} />
      ) : isCurrent ? (
        <BannerVideo key={slide.url} slide={slide} style={styles.fill} styles={styles} />
      ) : (
        <VideoPlaceholder styles={styles} {...postersOf(slide)} />
      )}
      <View style={styles.shade}>
        {SHADE_STEPS.map((opacity) => (
          <View key={opacity} style={[styles.shadeStep, { opacity }]} />
        ))}
      </View>
      <BannerLinkButton url={slide.linkUrl} styles={styles} />
    </>
  );
}

/** The shade gets darker towards the bottom edge, where the dots are. */
const SHADE_STEPS = [0.03, 0.06, 0.1, 0.14, 0.18, 0.22];

interface SlideProps {
  slide: BannerSlide;
  styles: BannerStyles;
}

function BannerPicture({ slide, styles }: SlideProps) {
  // Holds the address that failed, not a flag, so a slide with a new uri is tried afresh.
  const [brokenUri, setBrokenUri] = useState<string | null>(null);
  // Example: the uri "a" fails, brokenUri becomes "a" and url is shown. If url fails, too, the
  // state is set to "a" again, nothing changes, and the backdrop stays visible.
  const uri = brokenUri === slide.uri ? slide.url : slide.uri;
  return (
    <>
      <PictureBackdrop styles={styles} icon="image-outline" />
      <SVStoredImage
        uri={uri}
        style={styles.fill}
        fadeDuration={160}
        onError={() => setBrokenUri(slide.uri)}
      />
    </>
  );
}

/**
 * Renders nothing for an empty url. A link that can't be opened is ignored without a message.
 */
export function BannerLinkButton({ url, styles }: { url: string; styles: BannerStyles }) {
  if (!url) return null;
  return (
    <SVPressable
      role="link"
      aria-label="عرض الإعلان"
      hitSlop={8}
      onPress={() => void openExternalHttpUrl(url).catch(() => undefined)}
      style={styles.link}
    >
      <SVText style={styles.onGlass}>عرض</SVText>
    </SVPressable>
  );
}
