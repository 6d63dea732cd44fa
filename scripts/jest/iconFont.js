/* global jest */
// Icons fetch their font when they first appear; a test page has none to fetch.
jest.mock("expo-font", () => ({ isLoaded: () => true, loadAsync: async () => undefined }));
