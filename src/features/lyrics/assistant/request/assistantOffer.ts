import { asList, asRecord } from "../../../../lib/values";
import { replyData, type ReplyEnvelope } from "../../../../services/replies";
import type {
  MusicQualityCapabilities,
  MusicQualityTier,
} from "../../../ai/shared/controls/MusicQualityChoice";
import { DIRECT_REVIEW_POLICY } from "../../engine";

/** What the assistant currently offers, by the server's catalogue. */
export interface AssistantOffer {
  /** The assistant accepts new orders. */
  isOpen: boolean;
  tierCapabilities: MusicQualityCapabilities;
  /** The latest version of the result's format that both the server and the app know. */
  textContractVersion: number;
  reviewsDirectly: boolean;
}

/** The version of the result's format that every new order requests. */
export const TEXT_CONTRACT = 11;
const KNOWN_CONTRACTS = [TEXT_CONTRACT, 10, 9, 8, 7, 6, 5, 4, 3, 2];

/** If there is no reply, the assistant counts as closed. */
export function readAssistantOffer(reply: ReplyEnvelope | null): AssistantOffer {
  const { enabled, qualityTiers, reviewPolicies, textContractVersions } = replyData(reply, ["data"]);
  const versions = asList(textContractVersions);
  return {
    isOpen: enabled === true,
    tierCapabilities: asRecord(qualityTiers),
    textContractVersion: KNOWN_CONTRACTS.find((version) => versions.includes(version)) ?? 1,
    reviewsDirectly: asList(reviewPolicies).includes(DIRECT_REVIEW_POLICY),
  };
}

/** Whether a new order of this tier can be placed. */
export function isAssistantOffered(offer: AssistantOffer, tier: MusicQualityTier): boolean {
  return (
    offer.isOpen &&
    offer.reviewsDirectly &&
    offer.textContractVersion === TEXT_CONTRACT &&
    offer.tierCapabilities[tier]?.enabled === true
  );
}
