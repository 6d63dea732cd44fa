const { configure } = require("@testing-library/dom");

// A test's first render also loads the code: seconds on a busy machine, and half a minute in the very first run.
configure({ asyncUtilTimeout: 60_000 });
