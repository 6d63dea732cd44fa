import type { RequestOperation } from "../replies";

const DEVICES = "/api/auth/devices";
/** If the server already rejects the session, there is nothing left to end, so it isn't renewed. */
const AS_IT_IS = { skipRefresh: true };

export const devicesApi = (request: RequestOperation) => ({
  accountDevices: () => request(DEVICES, {}, "GET"),
  changeDevices: (change: "approve" | "reject" | "revoke" | "revoke-others", body?: { device_id: unknown }) =>
    request(`${DEVICES}/${change}`, body),
  revokeThisDevice: () => request("/api/auth/logout", {}, "POST", AS_IT_IS),
  revokeAllDevices: () => request(`${DEVICES}/revoke-all`, {}, "POST", AS_IT_IS),
});
