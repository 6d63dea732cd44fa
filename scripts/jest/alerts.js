/* global afterEach */
const { act, createElement } = require("react");
const { alertQueue, answerAlert } = require("../../src/platform/alert");

// The app's root shows the alerts. Most tests draw less than the root, so the first alert brings what shows it.
let root;
const draw = (change) => (globalThis.IS_REACT_ACT_ENVIRONMENT ? act(change) : change());

alertQueue.subscribe(() => {
  if (root || typeof document === "undefined") return;
  const { createRoot } = require("react-dom/client");
  const { AlertHost } = require("../../src/app/start/AlertHost");
  root = createRoot(document.body.appendChild(document.createElement("div")));
  draw(() => root.render(createElement(AlertHost)));
});

// What one test leaves unanswered would stand before the alerts of the next.
afterEach(() => draw(() => alertQueue.snapshot().alerts.forEach((alert) => answerAlert(alert))));
