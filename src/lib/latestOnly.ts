/** For replies that can overtake one another: each piece of work gets a test that says whether it still counts. */
export function createLatestOnly() {
  let latest = 0;

  /** For work that joins what is there: it counts until something newer starts. */
  const join = () => {
    const ticket = latest;
    return () => ticket === latest;
  };
  /** Nothing that was started or joined before counts any more. */
  const start = () => {
    latest += 1;
    return join();
  };
  return { start, join };
}
