import { showAlert, type AlertButton } from "../platform/alert";

interface Choice<Answer> extends Pick<AlertButton, "text" | "about" | "style"> {
  answer: Answer;
}

/** Resolves to the answer of the pressed button. The alert can't be closed in another way. */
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

/** For an outcome that is shown only in an alert. Resolves once the user has closed it. */
export const showInAlert = (title: string, message: string): Promise<true> =>
  askInAlert(title, message, [{ text: "حسنًا", answer: true }]);
