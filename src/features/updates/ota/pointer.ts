import { asRecord, isRecord } from "../../../lib/values";
import type { OtaContract } from "./contract";

/** Names the one update that phones of a runtime version and channel should run. */
export interface OtaPointer {
  schemaVersion: 1;
  applicationId: string;
  platform: "android";
  runtimeVersion: string;
  channel: string;
  updateId: string;
  previousUpdateId: string | null;
  commit: string;
  publishedAt: string;
  sizeBytes: number;
  /** Rises with every publication on the channel. */
  generation: number;
  rollout: { percentage: 100; audience: "all" };
}

const RUNTIME_VERSION = /^sv[0-9]+-native-[1-9][0-9]*$/;
const UPDATE_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;
const COMMIT = /^[0-9a-f]{40}$/;

const matches = (pattern: RegExp, value: unknown) => typeof value === "string" && pattern.test(value);
const isCount = (value: unknown) => Number.isSafeInteger(value) && Number(value) >= 1;

/** Returns the same document. Throws a code if it isn't for this build. Nothing is trimmed or converted. */
export function validatePointer(
  document: unknown,
  contract: Pick<OtaContract, "applicationId" | "channel">,
): OtaPointer {
  if (!isRecord(document)) throw new Error("ota_pointer_invalid");
  const { publishedAt, previousUpdateId } = document;
  const rollout = asRecord(document.rollout);
  const isValid =
    document.schemaVersion === 1 &&
    document.applicationId === contract.applicationId &&
    document.platform === "android" &&
    matches(RUNTIME_VERSION, document.runtimeVersion) &&
    document.channel === contract.channel &&
    matches(UPDATE_ID, document.updateId) &&
    matches(COMMIT, document.commit) &&
    typeof publishedAt === "string" &&
    Number.isFinite(Date.parse(publishedAt)) &&
    isCount(document.sizeBytes) &&
    isCount(document.generation) &&
    rollout.percentage === 100 &&
    rollout.audience === "all";
  if (!isValid) throw new Error("ota_pointer_invalid");
  if (previousUpdateId !== null && !matches(UPDATE_ID, previousUpdateId)) {
    throw new Error("ota_previous_invalid");
  }
  return document as unknown as OtaPointer;
}
