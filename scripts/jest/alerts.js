/* global afterEach */
const { act, createElement } = require("react");
const { alertQueue, answerAlert } = require("../../src/platform/alert");

// The app's root shows the alerts. Most tests don't render the root, so the first alert renders an `AlertHost`.
let root;
const draw = (change) => (globalThis.IS_REACT_ACT_ENVIRONMENT ? act(change) : change());

alertQueue.subscribe(() => {
  if (root || typeof document === "undefined") return;
  const { createRoot } = require("react-dom/client");
  const { AlertHost } = require("../../src/app/start/AlertHost");
  root = createRoot(document.body.appendChild(document.createElement("div")));
  draw(() => root.render(createElement(AlertHost)));
});

// An alert that a test leaves open would be shown before those of the next test.
afterEach(() => draw(() => alertQueue.snapshot().alerts.forEach((alert) => answerAlert(alert))));
