import type { AlertButton } from "../alert";
import { addDialogStyle } from "./dialogStyle";
import { element } from "./elements";

export interface DialogOptions {
  role?: "dialog" | "alertdialog";
  title: string;
  message?: string;
  content?: HTMLElement[];
  /** Every button closes the dialog. */
  buttons: AlertButton[];
  testId?: string;
  wide?: boolean;
  /** Called if the dialog is closed without a button. If absent, the user must press a button. */
  onDismiss?: () => void;
}

const openDialogs: { dismiss(): void }[] = [];

/** On the phone, a dialog gets the back press before the app does, even if it can't be dismissed. */
function keepEscapeFromPage(event: KeyboardEvent) {
  const top = openDialogs.at(-1);
  if (event.key !== "Escape" || !top) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  if (event.type === "keyup") top.dismiss();
}

/** Draws a dialog above everything in the page and returns the function that closes it. */
export function openDialog(options: DialogOptions): () => void {
  addDialogStyle();
  const { role = "dialog", title, message, content = [], buttons, testId, wide, onDismiss } = options;

  const actions = buttons.map(({ text, style = "default", onPress }) =>
    element("button", {
      type: "button",
      textContent: text,
      className: style,
      onclick: () => {
        close();
        onPress?.();
      },
    }),
  );
  const dialog = element("dialog", { className: `sarvo-dialog${wide ? " wide" : ""}`, testId }, [
    ...(title ? [element("h2", { textContent: title })] : []),
    ...(message ? [element("p", { textContent: message })] : []),
    ...content,
    element("div", { className: "actions" }, actions),
  ]);
  dialog.setAttribute("role", role);
  dialog.setAttribute("aria-label", title);

  const entry = {
    dismiss() {
      if (!onDismiss) return;
      close();
      onDismiss();
    },
  };
  function close() {
    if (!openDialogs.includes(entry)) return;
    openDialogs.splice(openDialogs.indexOf(entry), 1);
    dialog.close();
    dialog.remove();
  }

  dialog.onclick = (event) => {
    if (event.target === dialog && isOutside(dialog, event)) entry.dismiss();
  };
  window.addEventListener("keydown", keepEscapeFromPage, true);
  window.addEventListener("keyup", keepEscapeFromPage, true);
  openDialogs.push(entry);
  document.body.append(dialog);
  dialog.showModal();
  return close;
}

function isOutside(dialog: HTMLElement, { clientX, clientY }: MouseEvent): boolean {
  const { left, right, top, bottom } = dialog.getBoundingClientRect();
  return clientX < left || clientX > right || clientY < top || clientY > bottom;
}
