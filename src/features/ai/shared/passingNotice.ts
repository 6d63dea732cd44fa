/** Shows a text that disappears by itself. A newer one replaces it and stays for the full time. */
export function createPassingNotice(show: (text: string) => void, forMs: number) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (text: string): void => {
    clearTimeout(timer);
    show(text);
    timer = setTimeout(() => show(""), forMs);
  };
}
