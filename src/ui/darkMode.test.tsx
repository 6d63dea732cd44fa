/*
 * Draws components of the kit in light and dark themes and compares their HTML as text, so that
 * one differing style anywhere in the tree shows. The first test changes the theme around a tree
 * that stays mounted. The second takes each drawing function in `parts`, gives it a theme through
 * its property or only through the surrounding `DarkMode`, and expects the same look from both.
 */
import { cleanup, render } from "@testing-library/react";
import type { ReactNode } from "react";
import {
  DarkMode,
  SVAiStudioHeader,
  SVAiStudioHero,
  SVButton,
  SVCopyValue,
  SVExternalLinkValue,
  SVFeatureHero,
  SVListRow,
  SVLoadMoreFooter,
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

const inside = <SVText>نص</SVText>;

test("a new theme reaches what is already drawn", () => {
  // `inside` is the same element in both drawings, so React may skip it. The new theme gets
  // through only because the text reads the context.
  const page = (isDarkMode: boolean) => <DarkMode value={isDarkMode}>{inside}</DarkMode>;
  const { container, rerender } = render(page(false));
  const light = container.innerHTML;
  rerender(page(true));
  expect(container.innerHTML).not.toBe(light);
});

type Part = (theme: { isDarkMode?: boolean }) => ReactNode;
const parts: Record<string, Part> = {
  SVPage: (theme) => <SVPage {...theme}>{inside}</SVPage>,
  SVTopBar: (theme) => <SVTopBar {...theme} title="عنوان" onBack={() => true} right={inside} />,
  SVAiStudioHeader: (theme) => <SVAiStudioHeader {...theme} title="عنوان" right={inside} />,
  SVNavigationDock: (theme) => (
    <SVNavigationDock {...theme} items={[{ id: "a", label: "نص", icon: "home" }]} activeId="a" />
  ),
  SVSurface: (theme) => <SVSurface {...theme}>{inside}</SVSurface>,
  SVFeatureHero: (theme) => <SVFeatureHero {...theme} title="عنوان" trailing={inside} />,
  SVAiStudioHero: (theme) => <SVAiStudioHero {...theme} title="عنوان" trailing={inside} />,
  SVButton: (theme) => <SVButton {...theme} title="دفع" icon="add" />,
  SVListRow: (theme) => <SVListRow {...theme} title="نص" value="قيمة" />,
  SVCopyValue: (theme) => <SVCopyValue {...theme} value="7" />,
  SVExternalLinkValue: (theme) => <SVExternalLinkValue {...theme} value="https://example.com" />,
  SVLoadMoreFooter: (theme) => <SVLoadMoreFooter {...theme} hasMore />,
  SVSafeModal: (theme) => (
    <SVSafeModal {...theme} label="ورقة" visible>
      {inside}
    </SVSafeModal>
  ),
};

test.each(Object.entries(parts))("a dark %s in a light app looks as in a dark app", (_name, draw) => {
  const look = (isAppDark: boolean, isDarkMode?: boolean) => {
    // `baseElement` is the body, which also holds what a modal draws outside the container.
    // Without `cleanup`, the next drawing's HTML would contain this one, too.
    const { baseElement } = render(<DarkMode value={isAppDark}>{draw({ isDarkMode })}</DarkMode>);
    const html = baseElement.innerHTML;
    cleanup();
    return html;
  };
  expect(look(false, true)).toBe(look(true));
  // Without this, a component that ignores the theme would pass.
  expect(look(false)).not.toBe(look(true));
});
