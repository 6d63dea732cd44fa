/*
 * Shows the update on offer at the bottom of the home tab, and tells the tab how much height that
 * takes. The state comes from `useAutoUpdateState`, and `describeUpdateBar` turns it into texts,
 * an icon and the action of the main button. Presses do not change that state here: they go out as
 * events, which the updater answers by acting. The details panel is the only thing that the bar
 * opens and closes by itself.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { appEvents } from "../../../lib/appEvents";
import { toNumber } from "../../../lib/numbers";
import {
  makeStyles,
  row,
  SV_RADIUS,
  SV_SPACE,
  SVIcon,
  SVPressable,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../ui";
import { AUTO_UPDATE_ACTION_EVENT } from "../updateEvents";
import { useAutoUpdateState } from "../useAutoUpdateState";
import { describeUpdateBar, type UpdateAction } from "./updateBarContent";
import { UpdateDetails } from "./UpdateDetails";

interface AutoUpdateHomeBarProps {
  /** The space to keep free under the bar. By default the safe area of the screen. */
  bottomInset?: number;
  /** Called with the height that the bar takes from the home tab, or 0 while the bar is hidden. */
  onHeightChange?: (height: number) => void;
}

/**
 * A floor for the inset: a phone that reports 0 still gets 28 below the card, and `SPACE_BELOW`
 * comes on top of either.
 */
const MIN_INSET = 28;
const SPACE_BELOW = 8;

/**
 * The payload is an object with a `type`, which the listener in `AutoUpdater` unpacks before it
 * calls `act`.
 */
const send = (type: UpdateAction) => appEvents.emit(AUTO_UPDATE_ACTION_EVENT, { type });

/** Offers a newer APK, shows the progress of its download, and opens the installer. */
export function AutoUpdateHomeBar({ bottomInset, onHeightChange }: AutoUpdateHomeBarProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const state = useAutoUpdateState();
  const insets = useSafeAreaInsets();
  const [areDetailsOpen, setDetailsOpen] = useState(false);
  // Both the flag and the info are needed. With `hasUpdate` set but no info, the bar stays hidden.
  const info = state?.hasUpdate ? state.updateInfo : null;
  const isShown = Boolean(info);

  // An effect event sees the latest callback without being a dependency, so the effect below runs
  // when the visibility changes and not when the parent passes a new function.
  const reportNoHeight = useEffectEvent(() => onHeightChange?.(0));
  // A hidden bar renders null, and a view that is gone reports no layout. Without this call the
  // home tab would keep the last height reserved.
  useEffect(() => {
    if (!isShown) reportNoHeight();
  }, [isShown]);
  // Gives the space back when the bar unmounts. The cleanup also runs when the callback changes,
  // and the old one then hears 0. Pass a stable function, as an unchanged layout is not reported
  // again.
  useEffect(() => () => onHeightChange?.(0), [onHeightChange]);

  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (!state || !info) return null;

  const percent = Math.round(toNumber(state.percent));
  // Without an icon the bar shows a spinner, and without an action the main button is disabled and
  // marked as busy.
  const { icon, title, subtitle, actionWord, action } = describeUpdateBar(state, percent);
  const { downloadState = "idle" } = state;
  // Starting over is offered only for a halted download that has got somewhere: paused at 40
  // percent shows the button, while paused at 0 or still downloading at 40 does not.
  const canReset = (downloadState === "paused" || downloadState === "error") && percent > 0;
  // A given 0 is finite and counts as a real inset. Only a missing or non-finite value falls back
  // to the safe area.
  const inset = Number.isFinite(bottomInset) ? Number(bottomInset) : insets.bottom;
  // The measured height includes the bottom padding: an inset of 0 gives 28 + 8 = 36, and one of
  // 34 gives 42. It is rounded up, 120.4 to 121, so the home tab does not reserve too little.
  return (
    <View
      style={{ paddingTop: SV_SPACE[2], paddingBottom: Math.max(MIN_INSET, inset) + SPACE_BELOW }}
      onLayout={({ nativeEvent }) => onHeightChange?.(Math.ceil(nativeEvent.layout.height))}
    >
      <View style={styles.card}>
        <View style={styles.top}>
          <SVPressable
            style={styles.main}
            mustHaveSeen={action}
            disabled={!action}
            aria-busy={!action}
            onPress={() => action && send(action)}
          >
            <View style={styles.icon}>
              {icon ? (
                <SVIcon name={icon} size={20} color={colors.primary} />
              ) : (
                <SVSpinner size="small" color={colors.primary} />
              )}
            </View>
            <View style={styles.texts}>
              <SVText type="label" numberOfLines={1}>
                {title}
              </SVText>
              <SVText type="meta" color="textMuted">
                {subtitle}
              </SVText>
            </View>
            <SVText type="label" color="primary">
              {actionWord}
            </SVText>
          </SVPressable>
          <SVPressable
            style={[styles.detailsButton, areDetailsOpen && styles.openDetailsButton]}
            aria-expanded={areDetailsOpen}
            onPress={() => setDetailsOpen(!areDetailsOpen)}
          >
            <SVIcon
              name={areDetailsOpen ? "chevron-down-circle-outline" : "information-circle-outline"}
              size={18}
              color={colors.primary}
            />
            <SVText type="meta" color="primary" align="center">
              تفاصيل
            </SVText>
          </SVPressable>
        </View>
        {areDetailsOpen && <UpdateDetails info={info} title={title} subtitle={subtitle} />}
        {downloadState !== "idle" && (
          <View style={styles.track}>
            <View style={[styles.progress, { width: `${Math.min(100, Math.max(0, percent))}%` }]} />
          </View>
        )}
        {canReset && (
          <SVPressable mustHaveSeen style={styles.reset} onPress={() => send("reset")}>
            <SVText type="label" color="primary" align="center">
              إعادة من البداية
            </SVText>
          </SVPressable>
        )}
      </View>
    </View>
  );
}

/**
 * `overflow: "hidden"` clips the tinted details button and the progress strip to the rounded
 * corners of the card. The strip's width is a percentage of `track`, which is why the bar clamps
 * it to between 0 and 100.
 */
const useStyles = makeStyles(({ colors }) =>
  StyleSheet.create({
    card: {
      marginHorizontal: 14,
      borderRadius: SV_RADIUS.md,
      borderWidth: 1,
      borderColor: colors.line,
      backgroundColor: colors.surface,
      overflow: "hidden",
    },
    top: { ...row, alignItems: "stretch" },
    main: {
      ...row,
      flex: 1,
      minHeight: 58,
      gap: SV_SPACE[2],
      padding: SV_SPACE[2],
      paddingHorizontal: SV_SPACE[3],
    },
    icon: {
      width: 36,
      height: 36,
      borderRadius: SV_RADIUS.sm,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1, gap: 2 },
    detailsButton: {
      minWidth: 50,
      paddingHorizontal: SV_SPACE[1],
      alignItems: "center",
      justifyContent: "center",
      gap: 2,
      borderRightWidth: 1,
      borderRightColor: colors.line,
    },
    openDetailsButton: { backgroundColor: colors.primarySoft },
    track: { ...row, height: 3, backgroundColor: colors.line },
    progress: { height: 3, backgroundColor: colors.primary },
    reset: { minHeight: 40, alignItems: "center", justifyContent: "center" },
  }),
);
