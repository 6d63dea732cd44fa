/** Shows a line that goes away by itself; a newer one takes its place and its whole time. */
export function createPassingNotice(show: (text: string) => void, forMs: number) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (text: string): void => {
    clearTimeout(timer);
    show(text);
    timer = setTimeout(() => show(""), forMs);
  };
}
