/* global jest */
// Tests press as soon as something is there; a person who does that meant what stood there before.
jest.mock("../../src/ui/justShown", () => ({
  tellUncovered: () => undefined,
  tellNewOutcome: () => undefined,
  isOutcomeNew: () => false,
  useOutcomeNew: () => false,
  useNewOutcomeAbove: () => false,
  onUncovered: () => () => undefined,
  useJustShown: () => false,
}));
