import Ionicons from "@expo/vector-icons/Ionicons";
import buildConfig from "../../app.config";

test("the APK contains the icons' font under the name that they ask for", () => {
  const font = expect.objectContaining({ fontFamily: Ionicons.getFontFamily() }) as unknown;
  expect(buildConfig.plugins).toContainEqual(["expo-font", { android: { fonts: [font] } }]);
});
