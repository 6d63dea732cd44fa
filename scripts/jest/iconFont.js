/* global jest */
// Icons load their font when they first appear, which isn't possible in a test.
jest.mock("expo-font", () => ({ isLoaded: () => true, loadAsync: async () => undefined }));
