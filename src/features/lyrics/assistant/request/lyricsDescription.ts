import { describeRequest, type OrderDescription } from "../../../../services/orderDescription";
import { assistantPreferences, MUSIC_ASSISTANT_BACKING, MUSIC_ASSISTANT_VOICES } from "../../engine";
import type { AssistantQuoteRequest } from "./assistantQuote";

/** What the agent sees of an order for better lyrics. */
export const lyricsDescription = (request: AssistantQuoteRequest): OrderDescription =>
  describeRequest(request, {
    userInstructions: (instructions) => ({ choices: wishesIn(instructions) }),
    lyrics: (lyrics) => ({ words: [lyrics] }),
    // Shown with the price itself.
    qualityTier: "invisible",
    paymentMethod: "invisible",
    // Follows from the studio's tab.
    styleMode: "invisible",
    // The same in every order.
    assistantMode: "invisible",
    audioRequested: "invisible",
    dialect: "invisible",
    quoteTransport: "invisible",
    reviewPolicy: "invisible",
    textContractVersion: "invisible",
  });

function wishesIn(instructions: string): string[] {
  const { voice, backing, details } = assistantPreferences(instructions);
  return [
    titleOf("الصوت", MUSIC_ASSISTANT_VOICES, voice),
    titleOf("المرددون", MUSIC_ASSISTANT_BACKING, backing),
    details,
  ];
}

/** Empty for an automatic choice. */
function titleOf(label: string, items: typeof MUSIC_ASSISTANT_VOICES, chosen: string): string {
  const title = items.find(({ id }) => id === chosen && id !== "auto")?.title;
  return title ? `${label}: ${title}` : "";
}
