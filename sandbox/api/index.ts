import type { Endpoints, PublicEndpoints } from "../http/endpoints";
import { approvalEndpoints } from "./approvals";
import { deviceEndpoints } from "./devices";
import { financeEndpoints } from "./finance";
import { homeEndpoints } from "./home";
import { profileEndpoints } from "./profile";
import { publicSignInEndpoints, signInEndpoints } from "./signIn";
import { telecomEndpoints } from "./telecom";

/** A new family of endpoints gets a module beside these and a line here. */
export const endpoints: Endpoints = {
  ...signInEndpoints,
  ...profileEndpoints,
  ...deviceEndpoints,
  ...homeEndpoints,
  ...financeEndpoints,
  ...telecomEndpoints,
};

export const publicEndpoints: PublicEndpoints = { ...publicSignInEndpoints, ...approvalEndpoints };
