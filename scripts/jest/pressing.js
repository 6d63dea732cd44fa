/* global jest */
// The app ignores a press on a control that has just appeared. Tests press at once, so they switch that off.
jest.mock("../../src/ui/justShown", () => ({
  noteScreenChange: () => undefined,
  noteNewOutcome: () => undefined,
  isOutcomeNew: () => false,
  useOutcomeNew: () => false,
  useNewOutcomeAbove: () => false,
  onScreenChange: () => () => undefined,
  useJustShown: () => false,
}));
