import { StyleSheet } from "react-native";
import { ON_FILL, SV_COLOR, SV_SPACE, SV_TYPE, themedStyles } from "../../ui";

const centredText = { textAlign: "center", writingDirection: "rtl" } as const;

/** For the screens that are shown instead of the signed-in app. */
export const getAppNavigatorStyles = themedStyles(({ colors, type, space, radius }) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: colors.canvas },
    centred: { alignItems: "center", justifyContent: "center", gap: space[3], padding: space[8] },
    tile: {
      width: 76,
      height: 76,
      borderRadius: radius.xl,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: colors.primary,
    },
    // The tile stays in the middle, as Android's start screen shows the same tile there.
    underTile: { position: "absolute", top: "50%", marginTop: 50, alignItems: "center", gap: space[3] },
    mark: { ...type.hero, color: ON_FILL },
    title: { ...type.title, ...centredText, color: colors.text },
    text: { ...type.body, ...centredText, color: colors.textMuted },
    button: { alignSelf: "stretch", marginTop: space[2] },
  }),
);

const { dark } = SV_COLOR;

/** For the error screen of the signed-in shell, which is dark in both themes. */
export const navigatorFallbackStyles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: SV_SPACE[3],
    padding: SV_SPACE[8],
    backgroundColor: dark.canvas,
  },
  title: { ...SV_TYPE.title, ...centredText, color: dark.text },
  text: { ...SV_TYPE.body, ...centredText, color: dark.textSecondary },
  error: { ...SV_TYPE.meta, color: dark.textMuted, textAlign: "center" },
  button: { alignSelf: "stretch" },
});
