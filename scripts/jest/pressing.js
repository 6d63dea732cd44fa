/* global jest */
// The app ignores a press on a control that has just appeared. Tests press at once, so they switch that off.
jest.mock("../../src/ui/justShown", () => ({
  tellUncovered: () => undefined,
  tellNewOutcome: () => undefined,
  isOutcomeNew: () => false,
  useOutcomeNew: () => false,
  useNewOutcomeAbove: () => false,
  onUncovered: () => () => undefined,
  useJustShown: () => false,
}));
