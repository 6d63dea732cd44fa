import { waitFor } from "@testing-library/react";
import { alertQueue, answerAlert } from "../alert";

/** Waits until the alert with this title is shown, presses the button, and returns all that the alert says. */
export async function pressInAlert(title: string, button: string): Promise<string> {
  const alert = await waitFor(() => {
    const [front] = alertQueue.snapshot().alerts;
    if (front?.title !== title) throw new Error(`No alert "${title}", but ${JSON.stringify(front?.title)}.`);
    return front;
  });
  const pressed = alert.buttons.find(({ text }) => text === button);
  if (!pressed) throw new Error(`"${title}" has no button "${button}".`);
  answerAlert(alert, pressed.onPress);
  return [...alert.buttons.map(({ about }) => about), alert.message].filter(Boolean).join("\n");
}
