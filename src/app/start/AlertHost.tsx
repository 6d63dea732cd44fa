/*
 * Draws the first alert of a queue in a modal window and sends the user's choice back to that
 * queue. `AlertHost` follows the queue and the theme store, and gives the alert to `AlertWindow`.
 * There a button answers with its own handler, while the back button and a tap beside the card
 * both go through `leave`. Answering takes the alert off the queue, so the next one is drawn in a
 * new window. The window also measures its content to decide which buttons scroll.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { AccessibilityInfo, Modal, ScrollView, StyleSheet, View, type ViewStyle } from "react-native";
import { alertQueue, answerAlert, type AlertButton, type OpenAlert } from "../../platform/alert";
import {
  DarkMode,
  makeStyles,
  noFocusRing,
  row,
  SHADOW,
  SVButton,
  SVText,
  type SVButtonProps,
} from "../../ui";
import { appTheme } from "../../ui/appTheme";
import { noteScreenChange, useJustShown } from "../../ui/justShown";
import { takePress } from "../../ui/secondPress";

/**
 * `Record` demands an entry for each button style, so a style added to `AlertButton` fails the
 * type check until it has a variant here.
 */
const VARIANTS: Record<NonNullable<AlertButton["style"]>, SVButtonProps["variant"]> = {
  default: "primary",
  cancel: "secondary",
  destructive: "danger",
};

/** Shows the alerts of `showAlert` one after the other, above everything else that is open. */
export function AlertHost() {
  const { alerts, raised } = useSyncExternalStore(alertQueue.subscribe, alertQueue.snapshot);
  // The theme is read from its store and passed on through `DarkMode`, so the alert doesn't depend
  // on a theme provider above it.
  const { isDarkMode } = useSyncExternalStore(appTheme.subscribe, appTheme.snapshot);
  const [alert] = alerts;
  if (!alert) return null;
  return (
    <DarkMode value={isDarkMode}>
      {/* The newest window is on top. A new key opens the alert's window again, above the others. */}
      <AlertWindow key={`${alert.id} ${raised}`} alert={alert} />
    </DarkMode>
  );
}

function AlertWindow({ alert }: { alert: OpenAlert }) {
  const isUnseen = useJustShown(alert.id);
  // The effect returns `noteScreenChange` as its cleanup, so it runs when the window goes away,
  // not when it opens.
  useEffect(() => noteScreenChange, []);
  const styles = useStyles();
  const [isAllScrolled, setAllScrolled] = useState(false);
  // The two heights can be reported in either order. With `Infinity` and 0 as the start, nothing
  // counts as too tall until both are known. They are kept in a ref because a new height alone
  // needs no redraw.
  const heights = useRef({ scrolledPart: Infinity, firstChoice: 0 });
  // Compares the first order with the visible height of the scroll view: 200 in 200 fits, 200 in
  // 199 doesn't. The switch is never turned back, because moving the buttons changes the measured
  // heights and the layout could then flip to and fro.
  const noteHeight = (height: Partial<typeof heights.current>) => {
    Object.assign(heights.current, height);
    const { scrolledPart, firstChoice } = heights.current;
    if (firstChoice > scrolledPart) setAllScrolled(true);
  };
  const { title, message, buttons, cancelable, onDismiss } = alert;

  // Closes the alert without a choice. The cancelling button's handler comes first, even if the
  // alert is cancelable. Without such a button `onDismiss` is used, but only for a cancelable
  // alert; otherwise nothing happens. While the alert has only just appeared, the request is
  // dropped, so that a press meant for what was there before can't cancel it.
  const leave = () => {
    if (isUnseen) return;
    const cancelling = buttons.find(({ style }) => style === "cancel");
    if (cancelling) answerAlert(alert, cancelling.onPress);
    else if (cancelable) answerAlert(alert, onDismiss);
  };
  const choices = buttons.filter(({ about }) => about);
  // There can be many open orders. The buttons that do something else stay in view, but only if the first order with its
  // button has room above them. Otherwise the one that pays again would be the first to be seen.
  const scrolled = choices.filter(({ style }) => !style);
  // Holds the plain buttons as well as those that have both an `about` text and a style. The
  // `about` texts of the latter are drawn above the row of buttons.
  const others = buttons.filter((button) => !scrolled.includes(button));
  // The text serves as the React key, so two buttons of one alert must not have the same text.
  const draw = ({ text, style = "default", onPress }: AlertButton, layout?: ViewStyle) => (
    <SVButton
      key={text}
      title={text}
      variant={VARIANTS[style]}
      mustHaveSeen={alert.id}
      onPress={() => answerAlert(alert, onPress)}
      style={layout}
    />
  );
  // Made once and placed either below the scroll view or at its end. `isAllScrolled` can only
  // become true after an order was measured, so the scroll view is there whenever it has to hold
  // these buttons.
  const end = (
    <View style={scrolled.length > 0 && styles.end}>
      {others.map(({ text, about }) =>
        about ? (
          <SVText key={text} style={styles.text}>
            {about}
          </SVText>
        ) : null,
      )}
      <View style={styles.buttons}>{others.map((button) => draw(button, styles.button))}</View>
    </View>
  );
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={leave}
      onShow={() =>
        AccessibilityInfo.announceForAccessibility(
          [title, ...choices.map(({ about }) => about), message].join("\n"),
        )
      }
      aria-label={title}
    >
      <View style={styles.layer}>
        {cancelable ? (
          <View
            aria-hidden
            onStartShouldSetResponder={() => true}
            onResponderRelease={(event) => {
              if (takePress(event)) leave();
            }}
            style={StyleSheet.absoluteFill}
            testID="beside-alert"
          />
        ) : null}
        <View
          // The browser puts the focus here and not on the first button.
          tabIndex={-1}
          role="alertdialog"
          aria-label={title}
          style={styles.card}
        >
          <SVText role="heading" type="section">
            {title}
          </SVText>
          {message || scrolled.length ? (
            <ScrollView
              persistentScrollbar
              onLayout={({ nativeEvent }) => noteHeight({ scrolledPart: nativeEvent.layout.height })}
              style={styles.message}
              contentContainerStyle={styles.content}
            >
              {scrolled.map((button, index) => (
                <View
                  key={button.text}
                  onLayout={({ nativeEvent }) => {
                    // Later orders may be out of view. Only the first one has to fit.
                    if (index === 0) noteHeight({ firstChoice: nativeEvent.layout.height });
                  }}
                  style={styles.choice}
                >
                  <SVText style={styles.text}>{button.about}</SVText>
                  {draw(button)}
                </View>
              ))}
              {message ? (
                <SVText color="textSecondary" style={styles.text}>
                  {message}
                </SVText>
              ) : null}
              {isAllScrolled ? end : null}
            </ScrollView>
          ) : null}
          {isAllScrolled ? null : end}
        </View>
      </View>
    </Modal>
  );
}

/**
 * The card is at most 86% of the layer's height. `message` may shrink but not grow, so the scroll
 * view is as tall as its content until the card reaches that limit, and then it gives up height
 * and scrolls. Buttons share a row as long as each can have a width of 104, and wrap otherwise.
 */
const useStyles = makeStyles(({ colors, elevation, radius, space }) =>
  StyleSheet.create({
    layer: {
      flex: 1,
      alignItems: "center",
      justifyContent: "center",
      padding: space[6],
      backgroundColor: colors.overlay,
    },
    card: {
      width: "100%",
      maxWidth: 400,
      maxHeight: "86%",
      gap: space[3],
      padding: space[5],
      borderWidth: 1,
      borderColor: colors.lineStrong,
      borderRadius: radius.xl,
      backgroundColor: colors.surface,
      shadowColor: SHADOW,
      ...elevation.medium,
      ...noFocusRing,
    },
    message: { flexGrow: 0, flexShrink: 1 },
    content: { gap: space[3] },
    choice: {
      gap: space[2],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surfaceSubtle,
    },
    text: { fontSize: 14, lineHeight: 23 },
    end: { gap: space[2], paddingTop: space[3], borderTopWidth: 1, borderColor: colors.line },
    buttons: { ...row, flexWrap: "wrap", gap: space[2], marginTop: space[1] },
    button: { flexGrow: 1, flexBasis: 104 },
  }),
);
