/* global jest */
// Tests press as soon as something is there; a person who does that meant what stood there before.
jest.mock("../../src/ui/useJustShown", () => ({
  useJustShown: () => false,
  useJustUncovered: () => false,
}));
jest.mock("../../src/ui/newOutcome", () => ({
  tellNewOutcome: () => undefined,
  isOutcomeNew: () => false,
  useOutcomeNew: () => false,
}));
