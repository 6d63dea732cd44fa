import type { RequestOperation } from "../replies";

const DEVICES = "/api/auth/devices";
/** A session that the server rejects already needs no renewal to end. */
const AS_IT_IS = { skipRefresh: true };

export const devicesApi = (request: RequestOperation) => ({
  accountDevices: () => request(DEVICES, {}, "GET"),
  changeDevices: (change: "approve" | "reject" | "revoke" | "revoke-others", body?: { device_id: unknown }) =>
    request(`${DEVICES}/${change}`, body),
  revokeThisDevice: () => request("/api/auth/logout", {}, "POST", AS_IT_IS),
  revokeAllDevices: () => request(`${DEVICES}/revoke-all`, {}, "POST", AS_IT_IS),
});
