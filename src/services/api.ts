/*
 * Gathers the endpoint groups, the catalogues and the session calls into the one object through
 * which the app reaches its server. Each endpoint gets `request`, which goes through
 * `API.workerRequest`, so replacing that property redirects them all. The groups receive `request`
 * while `API` is still being built, so they may keep it but must not call it until later. In the
 * object, a later entry replaces an earlier one of the same name. Signing out clears the session
 * and the user first, then the catalogues held in memory.
 */
import { serialByKey } from "../lib/serialQueue";
import { storage } from "../platform/storage";
import { getDigitalCatalog, resetDigitalCatalogState } from "./catalogs/digitalCatalog";
import { getHomeConfig, resetHomeConfigState } from "./catalogs/homeConfig";
import { getTelecomCatalog, resetTelecomCatalogState } from "./catalogs/telecomCatalog";
import * as account from "./endpoints/account";
import { aiMusicApi } from "./endpoints/aiMusic";
import { aiStudiosApi } from "./endpoints/aiStudios";
import { cryptoApi } from "./endpoints/crypto";
import { customerTransferApi } from "./endpoints/customerTransfers";
import { devicesApi } from "./endpoints/devices";
import { digitalServicesApi } from "./endpoints/digitalServices";
import { mirvaloApi } from "./endpoints/mirvalo";
import { notificationsApi } from "./endpoints/notifications";
import { operationsApi } from "./endpoints/operations";
import { ozmoStoreApi } from "./endpoints/ozmoStore";
import type { PaidOrder } from "./endpoints/paidOrder";
import { smmApi } from "./endpoints/smm";
import * as telecom from "./endpoints/telecom";
import { virtualNumbersApi } from "./endpoints/virtualNumbers";
import { voiceAdsApi } from "./endpoints/voiceAds";
import type { RequestOperation } from "./replies";
import { CONFIG } from "./requests/config";
import { getSafeSessionState } from "./requests/signing";
import { workerRequest } from "./requests/workerRequest";
import {
  clearAuthSessionAsync,
  initializeSecureSessionAsync,
  storeAuthSessionAsync,
} from "./session/secureSession";

export { CONFIG } from "./requests/config";

/** Looks `workerRequest` up at every call, so that a replaced one is used, too. */
const request: RequestOperation = (path, body, method, options) =>
  API.workerRequest(path, body, method, options);

/** The calls to the API server, and the session that they need. */
export const API = {
  ...devicesApi(request),
  ...operationsApi(request),
  ...notificationsApi(request),
  ...customerTransferApi(request),
  ...mirvaloApi(request),
  ...cryptoApi(request),
  ...digitalServicesApi(request),
  ...ozmoStoreApi(request),
  ...smmApi(request),
  ...virtualNumbersApi(request),
  ...aiStudiosApi(request),
  ...voiceAdsApi(request),
  ...aiMusicApi(request),

  workerRequest,

  migrateLegacySession: initializeSecureSessionAsync,
  getSessionState: getSafeSessionState,
  // Asks for the session state at every call, so a token replaced or deleted meanwhile is never
  // returned from here. After a sign-out it gives null.
  getToken: async () => (await getSafeSessionState()).accessToken,
  hasSession: async () => (await getSafeSessionState()).hasSession,
  // All three parts belong to one session and are handed over together; only the token changes its
  // name, to `accessToken`.
  persistAuthSession: (session: { token: string; sessionSecret: string; refreshToken: string }) =>
    storeAuthSessionAsync({
      accessToken: session.token,
      sessionSecret: session.sessionSecret,
      refreshToken: session.refreshToken,
    }),
  clearSession,
  authLogout: clearSession,

  // The account functions take `request` as their first argument; these wrappers fill it in, so
  // callers pass only their own values.
  authLogin: (phone: string, password: string, deviceId: string, deviceName?: string) =>
    account.authLogin(request, phone, password, deviceId, deviceName),
  requestSmsChallenge: (fields: account.ApprovalRequest) => account.requestSmsChallenge(request, fields),
  checkAuthApproval: (record: account.ApprovalStatusRequest) => account.checkAuthApproval(request, record),
  syncWorkerUser: () => account.syncWorkerUser(request),
  updatePushToken: (pushToken: string, deviceName?: string, deviceId?: string) =>
    account.updatePushToken(request, pushToken, deviceName, deviceId),
  updateOwnBusinessName: (name: string) => account.updateOwnBusinessName(request, name),
  changeOwnPassword: (oldPassword: string, newPassword: string) =>
    account.changeOwnPassword(request, oldPassword, newPassword),
  getOrCreateReferralCode: () => account.getOrCreateReferralCode(request),

  // The storage and the key are passed in, which lets the tests run the same loader under a key of
  // their own.
  getHomeConfig: (force = false) => getHomeConfig(request, storage, CONFIG.HOME_CONFIG_KEY, force),

  checkTelecomOffer: (phone: string, network: string, extra?: object) =>
    telecom.checkTelecomOffer(request, phone, network, extra),
  getTelecomCatalog: (force = false) =>
    getTelecomCatalog({ request, storage, cacheKey: CONFIG.TELECOM_CATALOG_CACHE_KEY, force }),
  refreshTelecomPolicy: () => telecom.refreshTelecomPolicy(request),
  // Being generic, it accepts an order with more fields than `PaidOrder` names and keeps its exact
  // type for the endpoint.
  telecomRecharge: <Order extends PaidOrder>(order: Order) => telecom.telecomRecharge(request, order),
  telecomPackage: <Order extends PaidOrder>(order: Order) => telecom.telecomPackage(request, order),

  getDigitalCatalog: (force = false) =>
    getDigitalCatalog(request, storage, CONFIG.DIGITAL_CATALOG_CACHE_KEY, force),
  // Uses the same key as `getDigitalCatalog` and thus the same entry: if a load is already
  // running, this joins it instead of sending a second request.
  refreshDigitalCatalog: () => getDigitalCatalog(request, storage, CONFIG.DIGITAL_CATALOG_CACHE_KEY, true),
};

/** Forgets the session and the signed-in user. Never fails; stored caches and per-account data stay. */
async function clearSession(): Promise<void> {
  // The session is cleared before anything else. The removals run one after the other, so if one
  // fails, those after it are skipped, but the resets in `finally` still happen.
  try {
    await clearAuthSessionAsync();
    // `serialByKey` waits for a running change of the stored user, which would write it back.
    await serialByKey(CONFIG.USER_INFO_KEY, () => storage.removeItem(CONFIG.USER_INFO_KEY));
    // Removed with the user, so that the next account doesn't find the push token kept for this
    // one.
    await storage.removeItem(CONFIG.AUTH_PUSH_TOKEN_KEY);
    await storage.removeItem("@sarvo_active_worker_url");
  } catch {
    // The session itself is gone. The next sign-in overwrites what couldn't be removed.
  } finally {
    // These run last and whatever happened above. For the digital catalogue the reset swaps the
    // map of entries, so a load still waiting for its reply finds itself outdated, returns null
    // and stores nothing.
    resetTelecomCatalogState();
    resetDigitalCatalogState();
    resetHomeConfigState();
  }
}
