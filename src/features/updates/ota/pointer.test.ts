/*
 * Changes one valid pointer field by field and expects validatePointer to refuse each variant with
 * its code.
 */
import { validatePointer } from "./pointer";

const CONTRACT = { applicationId: "com.sarvo.agent", channel: "production" } as const;
const POINTER = {
  schemaVersion: 1,
  applicationId: "com.sarvo.agent",
  platform: "android",
  runtimeVersion: "sv057-native-5",
  channel: "production",
  updateId: "7d0f6c52-3b0a-4a55-9d3e-5f0c6a1b2c3d",
  previousUpdateId: null,
  commit: "0123456789abcdef0123456789abcdef01234567",
  publishedAt: "2026-12-30T10:00:00.000Z",
  sizeBytes: 1,
  generation: 1,
  rollout: { percentage: 100, audience: "all" },
  note: "kept",
};

const check = (change: object) => () => validatePointer({ ...POINTER, ...change }, CONTRACT);

it("returns the same document if it is for this build", () => {
  // toBe asks for the same object, so a copy would fail even with equal fields.
  expect(validatePointer(POINTER, CONTRACT)).toBe(POINTER);
});

// Some cases differ only slightly from valid ones: "05" has a leading zero, and the 7 in "7a55"
// lies outside the allowed 1 to 5. The last one breaks two fields and shows that the general code
// wins over ota_previous_invalid.
it.each([
  { schemaVersion: "1" },
  { applicationId: "com.example.other" },
  { channel: "beta" },
  { runtimeVersion: "sv57-native-05" },
  { updateId: POINTER.updateId.toUpperCase() },
  { updateId: "7d0f6c52-3b0a-7a55-9d3e-5f0c6a1b2c3d" },
  { publishedAt: "soon" },
  { sizeBytes: 0 },
  { generation: 1.5 },
  { rollout: { percentage: 50, audience: "all" } },
  { commit: "abc", previousUpdateId: "abc" },
])("refuses %j", (change) => {
  expect(check(change)).toThrow("ota_pointer_invalid");
});

it.each([undefined, "", "abc"])("refuses %j as the previous update", (previousUpdateId) => {
  expect(check({ previousUpdateId })).toThrow("ota_previous_invalid");
});
