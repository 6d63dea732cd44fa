/*
 * Joins the form's values and the chosen product with the price flow and the player check, and
 * returns them as one object for the sheet. A request for a price passes through the local checks
 * first, and then carries the payload for the server together with a description for the user.
 * Both are built from the same values and product.
 */
import { useState } from "react";
import { firstText } from "../../../../lib/text";
import {
  buildDigitalFieldPayload,
  describeEntered,
  findMissingField,
  type FieldValues,
} from "../fields/identityFields";
import type { DigitalQuoteRequest } from "../quote/digitalQuote";
import type { Topup } from "../quote/quoteFlow";
import { useDigitalQuoteFlow } from "../quote/useDigitalQuoteFlow";
import type { DigitalProduct, DigitalService } from "../service";
import { usePlayerCheck } from "./usePlayerCheck";

/** One order, from the form to its outcome. Any change of the form drops the price. */
export function useDigitalOrder(service: DigitalService) {
  const { mode, record, fields } = service;
  const flow = useDigitalQuoteFlow();
  const check = usePlayerCheck(service);
  const [values, setValues] = useState<FieldValues>({});
  const [product, setProduct] = useState<DigitalProduct | null>(null);

  // The checked name belongs to the earlier entries, so it is forgotten together with the price.
  // Otherwise a name found for one player could be sent with the ID of another.
  function updateField(key: string, entered: string): void {
    check.forget();
    // Builds on the held values, so two updates before the next render both survive.
    setValues((held) => ({ ...held, [key]: entered }));
    flow.clearQuote();
  }

  function selectProduct(chosen: DigitalProduct): void {
    setProduct(chosen);
    flow.clearQuote();
  }

  // Stops at the first problem: with a field and the product both missing, the user is told about
  // the field. Both problems go through rejectQuote and thus appear where a failed quote does.
  function requestQuote(): void {
    if (flow.quoteLoading) return;
    const missing = findMissingField(fields, values);
    if (missing) flow.rejectQuote(`يرجى إدخال ${missing.label}.`);
    else if (!product?.id) flow.rejectQuote("اختر الفئة المطلوبة.");
    else void flow.requestQuote(requestFor(product), describe(product));
  }

  const describe = ({ title: productTitle }: DigitalProduct): Topup => ({
    title: firstText(service.title, record.name),
    productTitle,
    customer: describeEntered(fields, values),
    playerName: check.playerName,
  });

  // A game order carries playerName, which is empty unless a check has succeeded. A chat order has
  // no such key.
  function requestFor({ id: productId }: DigitalProduct): DigitalQuoteRequest {
    const order = { productId, fields: buildDigitalFieldPayload(fields, values) };
    return mode === "game"
      ? { serviceType: "game", gameId: record.id, ...order, playerName: check.playerName }
      : { serviceType: "chat", serviceId: record.id, ...order };
  }

  return { ...flow, check, values, product, updateField, selectProduct, requestQuote };
}

export type DigitalOrder = ReturnType<typeof useDigitalOrder>;
