const { configure } = require("@testing-library/dom");

// A busy machine takes seconds to load what a test shows first. With the usual one second such tests failed now and then.
configure({ asyncUtilTimeout: 15_000 });
