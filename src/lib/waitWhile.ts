const LOOK_MS = 500;

/** The task's result, or null soon after `isWanted` has returned false. The task itself isn't stopped. */
export async function waitWhile<T>(isWanted: () => boolean, task: Promise<T>): Promise<T | null> {
  let timer: ReturnType<typeof setInterval> | undefined;
  const unwanted = new Promise<null>((resolve) => {
    timer = setInterval(() => {
      if (!isWanted()) resolve(null);
    }, LOOK_MS);
  });
  try {
    return await Promise.race([task, unwanted]);
  } finally {
    clearInterval(timer);
  }
}
