import { showAlert, type AlertButton } from "../platform/alert";

interface Choice<Answer> extends Pick<AlertButton, "text" | "about" | "style"> {
  answer: Answer;
}

/** Resolves to the answer of the button that was pressed: there is no other way out of the alert. */
export function askInAlert<Answer>(
  title: string,
  message: string,
  choices: readonly Choice<Answer>[],
): Promise<Answer> {
  return new Promise((resolve) => {
    const buttons = choices.map(({ answer, ...button }) => ({ ...button, onPress: () => resolve(answer) }));
    showAlert(title, message, buttons);
  });
}

/** For an outcome that stands nowhere but in an alert: resolves once it was read. */
export const tellInAlert = (title: string, message: string): Promise<true> =>
  askInAlert(title, message, [{ text: "حسنًا", answer: true }]);
