const { configure } = require("@testing-library/dom");

// The first render of a test also loads the code. That takes seconds on a busy machine, and half a minute in the first run.
configure({ asyncUtilTimeout: 60_000 });
