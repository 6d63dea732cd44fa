import type { RequestOperation } from "../replies";

const DEVICES = "/api/auth/devices";
/** If the server already rejects the session, there is nothing left to end, so it isn't renewed. */
const WITHOUT_RENEWAL = { skipRefresh: true };

export const devicesApi = (request: RequestOperation) => ({
  accountDevices: () => request(DEVICES, {}, "GET"),
  changeDevices: (change: "approve" | "reject" | "revoke" | "revoke-others", body?: { device_id: unknown }) =>
    request(`${DEVICES}/${change}`, body),
  revokeThisDevice: () => request("/api/auth/logout", {}, "POST", WITHOUT_RENEWAL),
  revokeAllDevices: () => request(`${DEVICES}/revoke-all`, {}, "POST", WITHOUT_RENEWAL),
});
