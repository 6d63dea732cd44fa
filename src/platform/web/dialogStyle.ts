const STYLE = `
.sarvo-dialog {
  direction: rtl; box-sizing: border-box; width: min(92vw, 380px); max-height: 86vh; margin: auto; padding: 22px 20px 16px;
  display: flex; flex-direction: column; gap: 12px; overflow: hidden;
  color: #F7F8FC; background: #101525; border: 1px solid rgba(183, 194, 222, 0.22); border-radius: 24px;
  box-shadow: 0 24px 60px rgba(0, 0, 0, 0.5); font: 600 14px/1.7 system-ui, "Segoe UI", Tahoma, sans-serif;
}
.sarvo-dialog::backdrop { background: rgba(2, 4, 12, 0.72); }
.sarvo-dialog.wide { width: min(96vw, 520px); }
.sarvo-dialog h2 { margin: 0; font-size: 17px; font-weight: 900; }
.sarvo-dialog p { margin: 0; color: #B7BED1; white-space: pre-line; overflow-wrap: anywhere; overflow-y: auto; }
.sarvo-dialog pre { margin: 0; padding: 12px; max-height: 38vh; overflow: auto; white-space: pre-wrap; font: inherit;
  color: #F7F8FC; background: #0C1020; border-radius: 14px; }
.sarvo-dialog input, .sarvo-dialog textarea { box-sizing: border-box; width: 100%; padding: 12px 14px; font: inherit; color: inherit;
  background: #0C1020; border: 1px solid rgba(183, 194, 222, 0.22); border-radius: 14px; }
.sarvo-dialog iframe { width: 100%; height: 62vh; border: 0; border-radius: 16px;
  color-scheme: light dark; background: Canvas; }
.sarvo-dialog .list { display: flex; flex-direction: column; gap: 8px; overflow-y: auto; }
.sarvo-dialog .list button { flex: none; display: flex; justify-content: space-between; gap: 12px; font-weight: 700; }
.sarvo-dialog .actions { display: flex; flex-wrap: wrap; gap: 10px; margin-top: 4px; }
.sarvo-dialog .actions button { flex: 1 1 120px; }
.sarvo-dialog button { min-height: 46px; padding: 8px 14px; font: inherit; font-weight: 800; color: #F7F8FC; cursor: pointer;
  background: #1A2137; border: 0; border-radius: 14px; }
.sarvo-dialog button.default { background: #6657F4; }
.sarvo-dialog button.destructive { color: #FFFFFF; background: #B73249; }
.sarvo-dialog button:hover { filter: brightness(1.12); }
.sarvo-dialog :focus-visible { outline: 2px solid #A8B2FF; outline-offset: 2px; }
`;

let isAdded = false;

export function addDialogStyle(): void {
  if (isAdded) return;
  isAdded = true;
  document.head.append(Object.assign(document.createElement("style"), { textContent: STYLE }));
}
