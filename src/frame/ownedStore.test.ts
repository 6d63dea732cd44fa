/*
 * Exercises `during` on one store: a refused overlap, an action on another field, and the reset
 * after a failure.
 */
import { createOwnedStore } from "./ownedStore";

test("one action runs at a time, and failures are reported", async () => {
  const store = createOwnedStore({ busy: "", notice: "قديم", checking: false });
  const failures: unknown[] = [];
  const run = (busy: string, task: () => Promise<string>) =>
    store.during({ busy, notice: "" }, task, (error) => failures.push(error));

  // Not awaited, so `busy` is still filled when the next action tries to start.
  const first = run("price", async () => "100");
  expect(store.snapshot()).toEqual({ busy: "price", notice: "", checking: false });
  expect(await run("order", async () => "200")).toBeUndefined();
  const beside = store.during({ checking: true }, async () => "ready", fail);
  expect(await Promise.all([first, beside])).toEqual(["100", "ready"]);

  expect(await run("order", () => Promise.reject(new Error("رصيدك غير كافٍ.")))).toBeUndefined();
  expect(failures).toEqual([new Error("رصيدك غير كافٍ.")]);
  // `notice` doesn't return to its initial text, because only marks with a truthy value are reset.
  expect(store.snapshot()).toEqual({ busy: "", notice: "", checking: false });
});

function fail(error: unknown): void {
  throw error;
}
