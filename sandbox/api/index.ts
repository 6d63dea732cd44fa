/*
 * Merges the endpoint tables of the neighbouring modules into two maps from a method and path,
 * such as "GET /api/home/config", to a handler. When a key occurs twice, the table spread later
 * wins without an error, so each key must be unique across the modules of a map.
 */
import type { Endpoints, PublicEndpoints } from "../http/endpoints";
import { approvalEndpoints } from "./approvals";
import { cryptoEndpoints } from "./crypto";
import { deviceEndpoints } from "./devices";
import { digitalEndpoints } from "./digital";
import { financeEndpoints } from "./finance";
import { homeEndpoints } from "./home";
import { imageEndpoints } from "./images";
import { marketingEndpoints } from "./marketing";
import { musicAssistantEndpoints } from "./musicAssistant";
import { musicCompositionEndpoints } from "./musicComposition";
import { musicCoverEndpoints } from "./musicCover";
import { musicPointsEndpoints } from "./musicPoints";
import { notificationEndpoints } from "./notifications";
import { ozmoStoreEndpoints } from "./ozmoStore";
import { paymentEndpoints } from "./payments";
import { profileEndpoints } from "./profile";
import { publicSignInEndpoints, signInEndpoints } from "./signIn";
import { telecomEndpoints } from "./telecom";
import { transferEndpoints } from "./transfers";
import { videoEndpoints } from "./video";
import { virtualNumberEndpoints } from "./virtualNumbers";
import { voiceEndpoints } from "./voice";

/** For a new family of endpoints, add a module to this folder and a line here. */
export const endpoints: Endpoints = {
  ...signInEndpoints,
  ...profileEndpoints,
  ...deviceEndpoints,
  ...homeEndpoints,
  ...financeEndpoints,
  ...telecomEndpoints,
  ...transferEndpoints,
  ...paymentEndpoints,
  ...digitalEndpoints,
  ...cryptoEndpoints,
  ...marketingEndpoints,
  ...virtualNumberEndpoints,
  ...ozmoStoreEndpoints,
  ...notificationEndpoints,
  ...voiceEndpoints,
  ...imageEndpoints,
  ...videoEndpoints,
  ...musicAssistantEndpoints,
  ...musicCompositionEndpoints,
  ...musicPointsEndpoints,
  ...musicCoverEndpoints,
};

/**
 * Holds the tables typed for public use, kept apart from the map above because the two types
 * differ. A table goes into the map whose type it has, which is why the sign-in module supplies
 * one for each.
 */
export const publicEndpoints: PublicEndpoints = { ...publicSignInEndpoints, ...approvalEndpoints };
