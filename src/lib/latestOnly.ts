/** For replies that can arrive out of order. Each task gets a function that returns true while its result is wanted. */
export function createLatestOnly() {
  let latest = 0;

  /** For a task that runs beside the current ones. Its result is wanted until the next `start`. */
  const join = () => {
    const ticket = latest;
    return () => ticket === latest;
  };
  /** For a task that replaces all earlier ones: their results aren't wanted any more. */
  const start = () => {
    latest += 1;
    return join();
  };
  return { start, join };
}
