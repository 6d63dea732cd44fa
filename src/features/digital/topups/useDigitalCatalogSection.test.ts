/*
 * Tests how the catalogue hook chooses between the phone's copy and the server's reply, and which
 * message an empty list gets. Both API calls are replaced by promises that the tests settle by
 * hand through answerLoad and answerRefresh, so the order of the replies is under their control.
 * Whether a reply is new is judged by object identity, so passing OLD itself or a spread copy of
 * it makes a difference.
 */
import { act, renderHook } from "@testing-library/react";
import { API } from "../../../services/api";
import type { DigitalCatalog } from "../../../services/catalogs/digitalCatalog";
import { useDigitalCatalogSection } from "./useDigitalCatalogSection";

const OLD = { games: [{ id: "old", products: [{ id: "60" }] }] };
/**
 * The games come as an object with a null entry here, and the first test expects a plain list
 * without it.
 */
const NEW = { games: { a: { id: "new" }, b: null } };

/**
 * Set as soon as the mocks are made, not when the API is called. A test can therefore answer
 * before the hook asks, and repeated calls share one promise.
 */
let answerLoad: (catalog: DigitalCatalog | null) => void;
let answerRefresh: (catalog: DigitalCatalog | null) => void;

beforeEach(() => {
  jest.spyOn(API, "getDigitalCatalog").mockReturnValue(new Promise((resolve) => (answerLoad = resolve)));
  jest
    .spyOn(API, "refreshDigitalCatalog")
    .mockReturnValue(new Promise((resolve) => (answerRefresh = resolve)));
});
afterEach(() => jest.restoreAllMocks());

const show = (section: "games" | "chat" = "games") =>
  renderHook(() => useDigitalCatalogSection(section, { emptyMessage: "فارغ", loadErrorMessage: "تعذر" }))
    .result;

test("a forced load replaces a plain one, and a second forced load shares its result", async () => {
  const section = show();
  await act(async () => {
    void section.current.reload(true);
    void section.current.reload(true);
    answerLoad(OLD);
  });
  // OLD has a product, so the plain load adds no refresh of its own. Its answer is outdated by the
  // forced load, which is why items is still empty.
  expect(API.refreshDigitalCatalog).toHaveBeenCalledTimes(1);
  expect(section.current).toMatchObject({ items: [], loading: true, refreshing: true });
  await act(async () => answerRefresh(NEW));
  expect(section.current).toMatchObject({
    items: [{ id: "new" }],
    loading: false,
    refreshing: false,
    error: "",
  });
});

test("without a connection, a section isn't called empty", async () => {
  const section = show();
  await act(async () => answerLoad(null));
  expect(section.current).toMatchObject({ items: [], loading: false, error: "تعذر" });
});

test("a section without products is asked for again, as the phone keeps its copy for two days", async () => {
  const section = show();
  // The copy has a game but no products, so the hook goes on to refresh. Nothing of the copy is
  // shown in the meantime.
  await act(async () => answerLoad({ games: [{ id: "old", products: [] }] }));
  expect(section.current).toMatchObject({ items: [], loading: true });
  await act(async () => answerRefresh(OLD));
  expect(section.current).toMatchObject({ items: OLD.games, loading: false, error: "" });
});

// OLD has no chat section. The refresh returns the very same object, which counts as no reply, so
// the load error appears instead of the empty message.
test("without a connection, an old copy doesn't prove that a section is empty", async () => {
  const section = show("chat");
  await act(async () => {
    answerLoad(OLD);
    answerRefresh(OLD);
  });
  expect(section.current).toMatchObject({ items: [], loading: false, error: "تعذر" });
  await act(() => section.current.reload(true));
  expect(section.current.error).toBe("تعذر");
});

// The spread copy has the same content but a new identity, so it counts as a reply from the server
// and the section is reported as empty.
test("an empty section says so, and a refresh that throws keeps the old entries", async () => {
  const section = show("chat");
  await act(async () => {
    answerLoad(OLD);
    answerRefresh({ ...OLD });
  });
  expect(section.current).toMatchObject({ items: [], loading: false, error: "فارغ" });
  // The earlier promise is already settled, so the next reload needs a new one.
  jest
    .spyOn(API, "refreshDigitalCatalog")
    .mockReturnValue(new Promise((resolve) => (answerRefresh = resolve)));
  await act(async () => {
    void section.current.reload(true);
    answerRefresh({ chat: OLD.games });
  });
  jest.spyOn(API, "refreshDigitalCatalog").mockRejectedValue(new Error("no module"));
  await act(async () => void section.current.reload(true));
  // A rejected refresh sets the error but not the catalogue, so the entries from the reload before
  // it remain.
  expect(section.current).toMatchObject({ items: OLD.games, error: "تعذر" });
});
