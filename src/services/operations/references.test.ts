/*
 * Checks the search for a reply's reference, the copying of it to its other names and the choice
 * of the public number.
 */
import { attachOperationReference, pickOperationReference, publicOperationReference } from "./references";

/**
 * Contains itself, so the search ends only because it skips records already visited.
 */
const looped: Record<string, unknown> = {};
looped.data = looped;

it.each([
  [{ operationRef: "null", ref: " ##A7 " }, "A7"],
  [{ result: { tranid: 5123456789 }, data: { ref: "later" } }, "5123456789"],
  [{ response: { data: { reference: "deep" } }, result: { ref: "next" } }, "deep"],
  [{ data: [{ ref: "in a list" }] }, ""],
  [looped, ""],
  [null, ""],
])("finds the reference of %#", (reply, reference) => {
  expect(pickOperationReference(reply)).toBe(reference);
});

// The outer 7 replaces the nested reference under each name. One digit makes no public number, and
// neither do ten that start with 4.
it("names it under every field that is read, and shows only the public form", () => {
  const attached = attachOperationReference({ RC: 1, ref: 7, result: { operationRef: "#5123456789" } });
  expect(attached).toMatchObject({ ref: "7", receipt_no: "7", operationRef: "7" });
  expect(publicOperationReference(attached)).toBe("");
  expect(publicOperationReference({ public_reference: "4123456789", ref: "#7123456789" })).toBe("7123456789");
});
