/*
 * Performs one sale per paid service for tests, through the same feature code that the app uses.
 * Each entry pairs the order's API path with a press that sets up the feature for a sandbox
 * account, fills in fixed input, gets a price where the service has one to ask for, and then pays.
 * Whatever a press opens is handed to `closeLater`, so the caller decides when it is closed.
 * Telecom, top-up and dollar sales share the helpers at the end, while the others drive their
 * controllers directly. The module keeps one piece of state, a counter that makes each picture
 * prompt different.
 */
import { renderHook, waitFor } from "@testing-library/react";
import { createElement, type ReactNode } from "react";
import { createImageOrders } from "../../features/ai/image/orders/useAiImageGeneration";
import { createAiResultLibrary } from "../../features/ai/shared/library/useAiResultLibrary";
import { normalizeCatalogResponse } from "../../features/ai/video/catalog/normalizeCatalogResponse";
import { createVideoOrders } from "../../features/ai/video/orders/useAiVideoActiveOrder";
import { readRequestState } from "../../features/ai/video/request/requestState";
import { FIRST_FORMS } from "../../features/ai/video/request/videoForms";
import { createVoiceAdverts } from "../../features/ai/voice/voiceAdverts";
import { useQuotePayment } from "../../features/crypto/payments/useQuotePayment";
import {
  createCryptoV2FxQuote,
  createCryptoV2SendQuote,
  executeCryptoV2Fx,
  executeCryptoV2Send,
  type SentQuote,
} from "../../features/crypto/wallet/orders";
import { readSmmCategories } from "../../features/digital/marketing/catalog";
import { createSmmOrdering } from "../../features/digital/marketing/ordering/useSmmOrdering";
import { createSmmOrdersFeed } from "../../features/digital/marketing/useSmmOrdersFeed";
import { VIRTUAL_NUMBERS_CATALOG } from "../../features/digital/numbers/catalog";
import { normalizeCatalog } from "../../features/digital/numbers/services";
import { createStudio } from "../../features/digital/numbers/studio/useVirtualNumberStudio";
import { createOzmoStore } from "../../features/digital/store/ordering/useOzmoStore";
import type { DigitalQuoteRequest } from "../../features/digital/topups/quote/digitalQuote";
import { createQuoteFlow } from "../../features/digital/topups/quote/quoteFlow";
import { createMusicAssistant } from "../../features/lyrics/assistant/orders/musicAssistant";
import type { CompositionInputs } from "../../features/music/composition/service/compositionState";
import { createMusicComposition } from "../../features/music/composition/service/musicComposition";
import type { MusicDraftOrder } from "../../features/music/orders/placeSong";
import { createMusicOrders } from "../../features/music/orders/useMusicStudioOrders";
import { createMusicPoints } from "../../features/music/points/musicPoints";
import { payTelecomOrder } from "../../features/telecom/orders/payOrder";
import type { TelecomOrderRequest } from "../../features/telecom/orders/request";
import { AppContext, type AppContextValue } from "../../frame/AppContext";
import { asList, asRecord } from "../../lib/values";
import { API } from "../../services/api";
import type { PaidServiceName } from "../../services/paidServices";
import { getAccountScope } from "../../services/session/accountScope";
import type { SandboxAccount } from "../../services/testing/sandbox";

/**
 * Belongs to the module, not to a screen, so it goes on counting when a screen is opened again for
 * the next press.
 */
let pictures = 0;
/**
 * The same player under both spellings of the field, spread into the game and the chat request.
 */
const PLAYER = { fields: { playerId: "7001", player_id: "7001" } };

/** The agent's screen, which is opened again for each press. */
interface Screen {
  /**
   * Supplies the scope for the orders. The crypto transfer also needs its password.
   */
  account: SandboxAccount;
  /** Takes the functions that `open()` returns. */
  closeLater: (...opened: (() => void)[]) => void;
}

/**
 * Rejects if a step throws, such as a `waitFor` that runs out of time. Resolving alone does not
 * prove that an order was sent: the lyrics press ends quietly if it gets no quote. The caller has
 * to look at the requests or the resulting orders.
 */
export type Press = (screen: Screen) => Promise<unknown>;

/**
 * `SALES` is a Record over this union, so a name added to the paid services does not compile until
 * it has a sale here.
 */
type SaleName = PaidServiceName | "package";

/**
 * Each enters the same sale and presses the button that pays. By the service or another name: the path of the order, and
 * the press.
 */
export const SALES: Readonly<Record<SaleName, [path: string, press: Press]>> = {
  telecom: ["/api/telecom/recharge", (screen) => sellRecharge(screen, { force_recharge: false })],
  package: [
    "/api/telecom/package",
    async (screen) => {
      const { packages } = asRecord(await API.getTelecomCatalog());
      // Under the network, the packages sit in groups. The groups are flattened into one list and
      // its first package is sold, so the sale depends on the order of the catalog, not on a fixed
      // offer id.
      const [first] = Object.values(asRecord(asRecord(packages).ym)).flatMap(asList);
      const { offerId, providerAmount, price } = asRecord(first);
      const terms = { offerId: String(offerId), actionType: "activate", serviceName: "باقة" };
      // The amount for the provider and the price for the wallet are two values of the package.
      // They replace the 1000 and 1020 that `sellRecharge` would otherwise send.
      const amount = Number(providerAmount);
      await sellRecharge(screen, { ...terms, amount, expectedWalletAmount: Number(price) });
    },
  ],
  game: [
    "/api/digital/execute",
    (screen) =>
      topUp(screen, { ...PLAYER, serviceType: "game", gameId: "pubg", productId: "p60", playerName: "" }),
  ],
  chat: [
    "/api/digital/execute",
    (screen) =>
      topUp(screen, { ...PLAYER, serviceType: "chat", serviceId: "majlis-chat", productId: "p1000" }),
  ],
  store: [
    "/api/ozmostore/execute",
    async ({ account, closeLater }) => {
      const store = createOzmoStore({ scope: getAccountScope(account), region: "south" });
      closeLater(store.open());
      // The first item is read right after this. The `!` there only quiets the type checker, so
      // without the wait an unfilled list would hand undefined to `openService`.
      await waitFor(() => expect(store.snapshot().loading).toBe(false));
      store.openService(store.snapshot().items[0]!);
      store.changeQuantity("1");
      // Preparing has to finish before executing: `execute` takes no arguments and works from what
      // the store holds by then.
      await store.prepare();
      await store.execute();
    },
  ],
  marketing: [
    "/api/smm/order",
    async ({ account, closeLater }) => {
      const feed = createSmmOrdersFeed();
      // The sheet is given the feed, so both belong to the same press and both are opened before
      // anything is entered.
      const sheet = createSmmOrdering({ scope: getAccountScope(account), feed, showOrders: jest.fn() });
      closeLater(feed.open(), sheet.open());
      // The catalog is fetched and parsed here to find a service to choose. An empty catalog, or a
      // first platform without services, makes the press fail.
      const [platform] = readSmmCategories((await API.getSmmCatalog()).categories);
      sheet.chooseService(platform!.services[0]!);
      sheet.editLink("https://example.com/shop");
      sheet.editQuantity("1000");
      // The service, link and quantity are entered before this call. An edit after it would no
      // longer be part of what was priced.
      await sheet.prepareQuote();
      await sheet.execute();
    },
  ],
  number: [
    "/api/virtual-numbers/order",
    async ({ account, closeLater }) => {
      // Comes from the catalog constant, not from a request, so there is no loading to wait for.
      // The chosen service must list the country "us", or the lookup below yields undefined.
      const [service] = normalizeCatalog(VIRTUAL_NUMBERS_CATALOG);
      const studio = createStudio({ scope: getAccountScope(account), showOrders: jest.fn() });
      closeLater(studio.open());
      await studio.askPrice(
        service!,
        service!.countries.find(({ id }) => id === "us")!,
      );
      // Only the service is passed. The country was given with the price request above, so the two
      // calls belong together and in this order.
      await studio.buy(service!);
    },
  ],
  "crypto-fx": [
    "/api/crypto/v2/fx/execute",
    async (screen) => {
      // Only the quote is made directly. The payment goes through the hook in `payInDollars`,
      // which receives the token as text.
      const { token } = await createCryptoV2FxQuote({ direction: "yer_to_usd", amount: "1000" });
      await payInDollars(screen, "fx", String(token), executeCryptoV2Fx);
    },
  ],
  "crypto-send": [
    "/api/crypto/v2/send",
    async (screen) => {
      const coin = { currency: "USDT", network: "TRON", address: "TQn9Y2khEsLJW1ChVWFMSMeRDow5KcbLSE" };
      const { token } = await createCryptoV2SendQuote({ amountUsd: "5", ...coin });
      const currentPassword = screen.account.password;
      // The hook hands over the sent quote without a password, so this wrapper adds the account's
      // password just before the order is executed.
      const send = (sent: SentQuote) => executeCryptoV2Send({ ...sent, currentPassword });
      await payInDollars(screen, "send", String(token), send);
    },
  ],
  picture: [
    "/api/images/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      // The same library object is given to the studio and opened with it, both under one account
      // scope.
      const library = createAiResultLibrary(scope, "image");
      const studio = createImageOrders({ scope, library, onReady: jest.fn() });
      closeLater(library.open(), studio.open());
      // The studio looks up an order that is written in the same way, instead of sending it again.
      pictures += 1;
      // The first press ends the prompt with one dot, the second with two, and so on. Without
      // this, a later press would be taken for the earlier order and would send nothing new.
      const prompt = `محل عطور${".".repeat(pictures)}`;
      const input = { familyId: "smart", selectedVariant: null, prompt, images: [] };
      // Both submits get the very same input. The counter must therefore be raised before the
      // first one and not between them, or the second would describe another picture.
      await studio.submit(input);
      await studio.submit(input);
    },
  ],
  video: [
    "/api/video/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      const library = createAiResultLibrary(scope, "video");
      const orders = createVideoOrders({ scope, library });
      closeLater(library.open(), orders.open());
      // Fills in only the text-to-video prompt. The other forms and the remaining fields of this
      // form keep their first values.
      const forms = { ...FIRST_FORMS, text2video: { ...FIRST_FORMS.text2video, prompt: "عطر" } };
      const catalog = normalizeCatalogResponse(await API.getAiVideoCatalog());
      const chosen = { selectedTemplate: null, selectedReference: null, activeOrder: null };
      const state = readRequestState(catalog, forms, chosen);
      // `submitOrder` is awaited below, so the question about the price has to be answered from a
      // subscription while it runs. Subscribing after the await would be too late. The `&&` skips
      // updates in which no consent is being asked for.
      const unsubscribe = orders.subscribe(() => orders.snapshot().quoteConsent && orders.decideQuote(true));
      // The order counts as wanted throughout, so the sale is not dropped halfway as it could be
      // when a user changes the form.
      const events = { isStillMeant: () => true, onSent: jest.fn(), onRefused: jest.fn() };
      await orders.submitOrder({ tool: "text2video", state, ...events });
      unsubscribe();
    },
  ],
  advert: [
    "/api/voice/generate",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      const library = createAiResultLibrary(scope, "voice");
      const studio = createVoiceAdverts({ scope, library });
      closeLater(library.open(), studio.open());
      // `generate` takes no arguments, so the text must be set on the studio first.
      studio.setText("عروض جديدة");
      await studio.generate();
    },
  ],
  music: [
    "/api/music/cover/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      // The discovery scope is the account scope with the region added, so for a scope "a" it is
      // "a:south".
      const orders = createMusicOrders({ scope, discoveryScope: `${scope}:south`, showLibrary: jest.fn() });
      closeLater(orders.open());
      const request = {
        operation: "generate",
        model: "V6",
        mode: "vocal",
        title: "يا طير",
        lyrics: "يا طير",
      };
      // The cast lets the draft carry only the fields listed here. If the order code begins to
      // read another one, it finds undefined and the compiler does not warn, so such a field must
      // be added by hand.
      const draft = {
        request: { ...request, style: "Yemeni folk", variety: 0 },
        paymentMethod: "wallet",
        problem: "",
        isOffered: true,
        source: { audio: null, picking: false },
        // Resolves to null, so there is no history for the draft to build on.
        loadHistory: async () => null,
      } as unknown as MusicDraftOrder;
      // Quote and order use the same draft object. A changed draft would no longer match the quote
      // that was asked for just before.
      await orders.requestQuote(draft);
      await orders.createCover(draft);
    },
  ],
  lyrics: [
    "/api/music/assistant/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      const library = createAiResultLibrary(scope, "music-assistant");
      const assistant = createMusicAssistant(library, {
        lyrics: "يا ليل لاكن",
        mode: "vocal",
        preferredVoice: "auto",
        preferredBacking: "auto",
        composition: false,
        paymentMethod: "wallet",
        discoveryScope: `${scope}:south`,
      });
      closeLater(library.open(), assistant.open());
      // The panel is opened and the quote requested only once the assistant reports that it is
      // ready. Any other availability keeps the press waiting until `waitFor` gives up.
      await waitFor(() => expect(assistant.snapshot().availability).toBe("ready"));
      // A second call to `closeLater`, because the panel opens later than the library and the
      // assistant and has a close function of its own.
      closeLater(assistant.openPanel());
      const quote = await assistant.createQuote("lyrics");
      // Without a quote there is nothing to run, and the press ends without an order.
      if (quote) await assistant.run(quote);
    },
  ],
  style: [
    "/api/music/composition/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      // As with the music draft, the cast hides inputs that are left out. `setCompositionField` is
      // a mock, so fields that the panel tries to change keep the values given here.
      const panel = createMusicComposition(scope, `${scope}:south`, {
        values: { method: "text", direction: "أغنية لمحل", preferences: {}, pending: false, orderId: "" },
        actions: { setCompositionField: jest.fn() },
        ...{ paymentMethod: "wallet", qualityTier: "economy", mode: "vocal" },
      } as unknown as CompositionInputs);
      closeLater(panel.open());
      // Asks for the price of the understanding step, which the next call then confirms. The press
      // stops there and does not go on to a finished song.
      await panel.quoteUnderstanding();
      await panel.confirmUnderstanding();
    },
  ],
  "music-points": [
    "/api/music/points/create",
    async ({ account, closeLater }) => {
      const scope = getAccountScope(account);
      const { controller, open, snapshot } = createMusicPoints(scope, `${scope}:south`);
      closeLater(open());
      // Opening may leave the purchase busy. Waiting for it to end keeps the preview from
      // colliding with that work.
      await waitFor(() => expect(snapshot().purchase.busy).toBe(false));
      // Names the bundle to buy. `confirm` is called without one, so it relies on this preview.
      await controller.preview("points-100");
      await controller.confirm();
    },
  ],
};

/**
 * The customer name in the debt entry that goes with the telecom sales.
 */
export const DEBTOR = "سالم";

/**
 * Pays for a telecom order with a debtor attached. The default is a recharge of 1000 that is
 * expected to take 1020 from the wallet. Fields in `request` are spread last and win, so a package
 * with price 500 sends 500 as its expected wallet amount.
 */
async function sellRecharge({ account }: Screen, request: Partial<TelecomOrderRequest> = {}): Promise<void> {
  await payTelecomOrder({
    scope: getAccountScope(account),
    request: {
      network: "ym",
      phone: "771234500",
      amount: 1000,
      baseAmount: 1000,
      serviceName: "سداد رصيد",
      payFromMobileBalance: false,
      settlementMode: "regional",
      policyRevision: 1,
      expectedWalletAmount: 1020,
      rechargeMode: "recharge_standard",
      ...request,
    },
    debtor: { customerName: DEBTOR, amount: 1020 },
    // Stands for a user who does not leave the screen, so the payment is not given up on the way.
    isWanted: () => true,
    show: () => undefined,
  });
}

/**
 * Gets a quote and executes it at once. The second call takes no arguments and relies on the quote
 * held by the flow, so the first must have finished. The titles are fixed texts, the same for game
 * and chat, and do not influence which product is bought.
 */
async function topUp({ account, closeLater }: Screen, request: DigitalQuoteRequest): Promise<void> {
  const flow = createQuoteFlow(getAccountScope(account));
  closeLater(flow.open());
  await flow.requestQuote(request, { title: "ببجي", productTitle: "60 شدة", customer: [], playerName: "" });
  await flow.executeQuote();
}

/**
 * Pays a crypto quote through the payment hook. A hook runs only inside a component, so it is
 * rendered with a test wrapper instead of being called directly.
 */
async function payInDollars(
  { account, closeLater }: Screen,
  kind: "fx" | "send",
  quoteToken: string,
  execute: (sent: SentQuote) => Promise<object>,
): Promise<void> {
  // Only the account is filled in. Any other context value that the hook reads would be undefined.
  const app = { userInfo: account } as unknown as AppContextValue;
  // Uses `createElement` because a .ts file cannot contain JSX.
  const wrapper = ({ children }: { children: ReactNode }) =>
    createElement(AppContext, { value: app }, children);
  const { result, unmount } = renderHook(useQuotePayment, { wrapper });
  // Unmounting is left to the caller, so the hook stays mounted after the payment has ended.
  closeLater(unmount);
  const texts = { title: "", message: "", button: "حسنًا" };
  // `result.current` is the payment function that the hook returned. `execute` is what differs
  // between an exchange and a transfer, while the texts and callbacks are placeholders.
  await result.current({
    ...{ kind, quoteToken, execute, done: texts, open: texts, refusalTitle: "" },
    summary: { what: "دولار", price: "1,000 ر.ي" },
    refusalText: () => "",
    showRefusal: jest.fn(),
    afterDone: jest.fn(),
    afterOpen: jest.fn(),
  });
}
