/*
 * Compares the font file name that the plugin exports with Ionicons' family name.
 */
import Ionicons from "@expo/vector-icons/Ionicons";
import { FILE } from "../../plugins/withIconFont";

test("the icons' font in the APK has the name of the family that they ask for", () => {
  expect(FILE).toBe(`${Ionicons.getFontFamily()}.ttf`);
});
