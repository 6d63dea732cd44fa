/*
 * Shows the media as pages of a horizontal scroll view, with a counter, dots and step buttons. The
 * scroll position leads: buttons and dots merely scroll, and followScroll then derives the current
 * page from the offset. That page decides which slides are mounted and which one may play. The
 * measured width is the unit of all offsets, so no scroll view exists until it is known.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Animated, ScrollView, View } from "react-native";
import type { BannerMediaItem } from "../../../services/catalogs/homeConfig";
import { ON_FILL, SVIcon, type SVIconName, SVPressable, SVText } from "../../../ui";
import { BannerPage } from "./BannerPage";
import { useBannerStyles } from "./bannerStyles";
import { useBannerSlides } from "./useBannerSlides";
import { useReducedMotion } from "./useReducedMotion";
import { useSwipeHint } from "./useSwipeHint";

interface HomeBannerMediaProps {
  media?: readonly BannerMediaItem[];
  version?: string;
  /** True if the text card is directly above. Both are drawn as one block. */
  attachedToTop?: boolean;
}

/** The announcement's pictures and videos, one per page. A new version starts at the first page. */
export function HomeBannerMedia({ media = [], version = "", attachedToTop = false }: HomeBannerMediaProps) {
  // The version is the key, so a new one mounts a fresh Carousel and resets its page and
  // hasInteracted. Without media there is no Carousel, so count is at least 1 inside it.
  return media.length ? <Carousel key={version} {...{ media, version, attachedToTop }} /> : null;
}

/** A page becomes the current one when this share of it is visible. */
const SHARE_IN_VIEW = 0.6;

function Carousel({ media, version, attachedToTop }: Required<HomeBannerMediaProps>) {
  const styles = useBannerStyles();
  const pages = useRef<ScrollView>(null);
  const [width, setWidth] = useState(0);
  const [lastIndex, setIndex] = useState(0);
  const [hasInteracted, setInteracted] = useState(false);
  const isMotionReduced = useReducedMotion();
  const count = media.length;
  // The list can shrink under the same version. With lastIndex 4 and three slides left, the first
  // page is used.
  const index = lastIndex < count ? lastIndex : 0;
  const slides = useBannerSlides(media, version);
  // The hint needs a second page to point to, and ends for good with the first drag or tap.
  const hint = useSwipeHint(count > 1 && !hasInteracted && !isMotionReduced);

  const scrollTo = (page: number, animated: boolean) =>
    pages.current?.scrollTo({ x: page * width, animated });
  // A page's offset depends on the width: page 2 is at 600 for a width of 300, but at 800 for 400.
  // After such a change, this returns to the same page without animation.
  const keepPage = useEffectEvent(() => scrollTo(index, false));
  // index is left out on purpose of the dependencies: with it, each page change during a swipe
  // would trigger a jump.
  useEffect(() => keepPage(), [width, count]);

  // Called just by the scroll view, which exists only with a width above 0, so the division is
  // sound.
  const followScroll = (offset: number) => {
    const position = offset / width;
    const nearest = Math.round(position);
    // Example with a width of 300: at offset 500 the position is 1.67, page 2 is 67% visible and
    // becomes current. At 450 both pages show 50%, so the last index is kept.
    if (1 - Math.abs(position - nearest) >= SHARE_IN_VIEW) setIndex(nearest);
  };
  // Leaves the index alone, as the scroll events set it on the way.
  const goTo = (page: number) => {
    setInteracted(true);
    scrollTo(page, !isMotionReduced);
  };
  // A hint value of 1 moves the previous button by -4 and the next one by 4, so they move in
  // opposite directions. The buttons are left out at the first and last page, which keeps index +
  // by in range.
  const step = (by: -1 | 1, icon: SVIconName, label: string) => (
    <Animated.View
      style={[
        styles.step,
        by < 0 ? styles.previous : styles.next,
        { transform: [{ translateX: Animated.multiply(hint, 4 * by) }] },
      ]}
    >
      <SVPressable aria-label={label} hitSlop={8} onPress={() => goTo(index + by)} style={styles.stepButton}>
        <SVIcon name={icon} size={18} color={ON_FILL} />
      </SVPressable>
    </Animated.View>
  );
  // Pages more than one step from the current one stay empty but keep their full width, so the
  // offsets of the others don't shift.
  return (
    <View
      // In a hidden tab, the width is 0: keep the last one.
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width) || width)}
      style={[styles.carousel, attachedToTop && styles.attached]}
    >
      {width > 0 ? (
        <ScrollView
          ref={pages}
          horizontal
          pagingEnabled
          scrollEnabled={count > 1}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={32}
          onScrollBeginDrag={() => setInteracted(true)}
          onScroll={({ nativeEvent }) => followScroll(nativeEvent.contentOffset.x)}
          style={styles.pages}
        >
          {slides.map((slide, position) => (
            <View key={slide.id || slide.key || slide.url} style={[styles.page, { width }]}>
              {Math.abs(position - index) <= 1 ? (
                <BannerPage slide={slide} isCurrent={position === index} styles={styles} />
              ) : null}
            </View>
          ))}
        </ScrollView>
      ) : null}
      <View style={styles.counter}>
        <SVText ltr style={styles.onGlass}>
          {index + 1}/{count}
        </SVText>
      </View>
      {count > 1 ? (
        <View style={styles.dotsLine}>
          <View role="tablist" aria-label="مؤشرات الإعلانات" style={styles.dots}>
            {slides.map((slide, position) => (
              <SVPressable
                key={slide.id || slide.key || slide.url}
                role="tab"
                aria-label={`الإعلان ${position + 1} من ${count}`}
                aria-selected={position === index}
                hitSlop={{ top: 13, bottom: 13, left: 3, right: 3 }}
                onPress={() => goTo(position)}
                style={[styles.dot, position === index && styles.dotSelected]}
              />
            ))}
          </View>
        </View>
      ) : null}
      {index > 0 ? step(-1, "chevron-back", "العنصر السابق") : null}
      {index < count - 1 ? step(1, "chevron-forward", "العنصر التالي") : null}
    </View>
  );
}
