/*
 * Connects the telecom routes to the modules that do the work. Recharges and packages are wrapped
 * in onlyOnce, with the fields that identify a repeated order, while an offer query reads the line
 * directly.
 */
import { text } from "../http/body";
import { onlyOnce, type Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { catalogOf } from "../telecom/catalog";
import { readLine } from "../telecom/lines";
import { networkOf } from "../telecom/networks";
import { orderPackage, orderRecharge } from "../telecom/orders";
import { policyOf } from "../telecom/policy";

export const telecomEndpoints: Endpoints = {
  "GET /api/telecom/capabilities": ({ account }) => done(policyOf(account)),
  "GET /api/packages/catalog": ({ account }) => done(catalogOf(account)),

  "POST /api/telecom/offers": ({ body }) => {
    const phone = text(body.phone);
    const network = networkOf(phone);
    // Line queries exist for these two networks. The check also narrows the type that readLine is
    // given.
    if (network !== "ym" && network !== "yemen4g") refuse("الاستعلام غير متاح لهذا الرقم.");
    const line =
      readLine(phone, network) ?? refuse("لم يرد المشغّل على الاستعلام. أعد المحاولة.", { state: "error" });
    // The line's own fields are spread beside the state.
    return done({ state: "success", ...line });
  },

  "POST /api/telecom/recharge": onlyOnce(["phone", "amount", "rechargeMode"], orderRecharge),
  "POST /api/telecom/package": onlyOnce(["phone", "offerId"], orderPackage),
};
