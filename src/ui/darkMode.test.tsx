import { render, screen } from "@testing-library/react";
import type { ReactElement } from "react";
import {
  DarkMode,
  SV_COLOR,
  SVAiStudioHeader,
  SVFeatureHero,
  SVListRow,
  SVNavigationDock,
  SVPage,
  SVSafeModal,
  SVSurface,
  SVText,
  SVTopBar,
} from ".";

jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

const colorOf = (text: string) => getComputedStyle(screen.getByText(text)).color;
const rgb = (hex: string) =>
  `rgb(${[1, 3, 5].map((start) => parseInt(hex.slice(start, start + 2), 16)).join(", ")})`;

test("a new theme reaches what is already drawn", () => {
  const page = (isDarkMode: boolean) => (
    <DarkMode value={isDarkMode}>
      <SVText>نص</SVText>
    </DarkMode>
  );
  const { rerender } = render(page(false));
  expect(colorOf("نص")).toBe(rgb(SV_COLOR.light.text));
  rerender(page(true));
  expect(colorOf("نص")).toBe(rgb(SV_COLOR.dark.text));
});

const inside = <SVText>نص</SVText>;

test.each<[string, ReactElement]>([
  ["SVPage", <SVPage isDarkMode>{inside}</SVPage>],
  ["SVSurface", <SVSurface isDarkMode>{inside}</SVSurface>],
  ["SVFeatureHero", <SVFeatureHero isDarkMode title="عنوان" trailing={inside} />],
  ["SVTopBar", <SVTopBar isDarkMode title="عنوان" right={inside} />],
  ["SVAiStudioHeader", <SVAiStudioHeader isDarkMode title="عنوان" right={inside} />],
  ["SVListRow", <SVListRow isDarkMode title="نص" />],
  [
    "SVNavigationDock",
    <SVNavigationDock isDarkMode items={[{ id: "a", label: "نص", icon: "home" }]} activeId="a" />,
  ],
  [
    "SVSafeModal",
    <SVSafeModal isDarkMode label="ورقة" visible>
      {inside}
    </SVSafeModal>,
  ],
])("in a light app, everything inside a dark %s is dark", (_name, element) => {
  render(<DarkMode value={false}>{element}</DarkMode>);
  expect(colorOf("نص")).toBe(rgb(SV_COLOR.dark.text));
});
