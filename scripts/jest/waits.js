const { configure } = require("@testing-library/dom");

// What a test shows first is loaded then. On a busy machine that takes seconds, at the very first run half a minute.
configure({ asyncUtilTimeout: 60_000 });
