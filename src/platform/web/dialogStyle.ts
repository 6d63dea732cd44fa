/**
 * Holds the stylesheet of the page's dialogs and adds it to the head on the first call of
 * addDialogStyle. The selectors start with .sarvo-dialog, which keeps the rules off the rest of
 * the page. Colours are light-dark() pairs that follow the color-scheme in force, and the shared
 * ones are variables set on the dialog itself. The box is at most 86vh high and hides its
 * overflow, so a long message or .list scrolls inside it. Its width is min(92vw, 380px): 331.2px
 * on a page 360px wide, and 380px from about 414px on.
 */
const STYLE = `
.sarvo-dialog {
  direction: rtl; box-sizing: border-box; width: min(92vw, 380px); max-height: 86vh; margin: auto; padding: 22px 20px 16px;
  display: flex; flex-direction: column; gap: 12px; overflow: hidden;
  color: var(--text); background: light-dark(#F5F6FA, #101525); border: 1px solid var(--line); border-radius: 24px;
  --text: light-dark(#0E1422, #F7F8FC); --subtle: light-dark(#E9EDF5, #0C1020);
  --line: light-dark(rgba(31, 41, 66, 0.25), rgba(183, 194, 222, 0.22));
  box-shadow: 0 24px 60px rgba(0, 0, 0, 0.5); font: 600 14px/1.7 system-ui, "Segoe UI", Tahoma, sans-serif;
}
.sarvo-dialog::backdrop { background: light-dark(rgba(10, 15, 28, 0.46), rgba(2, 4, 12, 0.72)); }
.sarvo-dialog.wide { width: min(96vw, 520px); }
.sarvo-dialog h2 { margin: 0; font-size: 17px; font-weight: 900; }
.sarvo-dialog p { margin: 0; color: light-dark(#2A3550, #B7BED1); white-space: pre-line; overflow-wrap: anywhere; overflow-y: auto; }
.sarvo-dialog pre { margin: 0; padding: 12px; max-height: 38vh; overflow: auto; white-space: pre-wrap; font: inherit;
  color: inherit; background: var(--subtle); border-radius: 14px; }
.sarvo-dialog input, .sarvo-dialog textarea { box-sizing: border-box; width: 100%; padding: 12px 14px; font: inherit; color: inherit;
  background: var(--subtle); border: 1px solid var(--line); border-radius: 14px; }
.sarvo-dialog iframe { width: 100%; height: 62vh; border: 0; border-radius: 16px;
  color-scheme: light dark; background: Canvas; }
.sarvo-dialog .list { display: flex; flex-direction: column; gap: 8px; overflow-y: auto; }
.sarvo-dialog .list button { flex: none; display: flex; justify-content: space-between; gap: 12px; font-weight: 700; }
.sarvo-dialog .actions { display: flex; flex-wrap: wrap; gap: 10px; margin-top: 4px; }
.sarvo-dialog .actions button { flex: 1 1 120px; }
.sarvo-dialog button { min-height: 46px; padding: 8px 14px; font: inherit; font-weight: 800; color: var(--text); cursor: pointer;
  background: light-dark(#DDE2EE, #1A2137); border: 0; border-radius: 14px; }
.sarvo-dialog button.default { color: #FFFFFF; background: #6657F4; }
.sarvo-dialog button.destructive { color: #FFFFFF; background: #B73249; }
.sarvo-dialog button:hover { filter: brightness(1.12); }
.sarvo-dialog :focus-visible { outline: 2px solid light-dark(#5E4FD8, #A8B2FF); outline-offset: 2px; }
`;

/**
 * Lives as long as the page, like the style element: a reload clears both.
 */
let isAdded = false;

/**
 * Can be called before every dialog, since only the first call changes the page.
 */
export function addDialogStyle(): void {
  if (isAdded) return;
  isAdded = true;
  document.head.append(Object.assign(document.createElement("style"), { textContent: STYLE }));
}
