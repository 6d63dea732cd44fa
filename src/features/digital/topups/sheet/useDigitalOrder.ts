import { useState } from "react";
import {
  buildDigitalFieldPayload,
  describeEntered,
  findMissingField,
  identifyCustomer,
  type FieldValues,
} from "../fields/identityFields";
import { accountIn, type DigitalQuoteRequest } from "../quote/digitalQuote";
import { useDigitalQuoteFlow } from "../quote/useDigitalQuoteFlow";
import type { DigitalProduct, DigitalService } from "../service";
import { usePlayerCheck } from "./usePlayerCheck";

/** One order from what is entered for it to its outcome. Whatever is changed drops the price. */
export function useDigitalOrder(service: DigitalService) {
  const { mode, record, fields } = service;
  const flow = useDigitalQuoteFlow();
  const check = usePlayerCheck(service);
  const [values, setValues] = useState<FieldValues>({});
  const [product, setProduct] = useState<DigitalProduct | null>(null);

  function updateField(key: string, entered: string): void {
    check.forget();
    setValues((held) => ({ ...held, [key]: entered }));
    flow.clearQuote();
  }

  function selectProduct(chosen: DigitalProduct): void {
    setProduct(chosen);
    flow.clearQuote();
  }

  function requestQuote(): void {
    if (flow.quoteLoading) return;
    const missing = findMissingField(fields, values);
    if (missing) flow.rejectQuote(`يرجى إدخال ${missing.label}.`);
    else if (!product?.id) flow.rejectQuote("اختر الفئة المطلوبة.");
    else void flow.requestQuote(requestFor(product), identifyCustomer(fields, values));
  }

  function requestFor({ id: productId }: DigitalProduct): DigitalQuoteRequest {
    const order = { productId, fields: buildDigitalFieldPayload(fields, values) };
    return mode === "game"
      ? { serviceType: "game", gameId: record.id, ...order, playerName: check.playerName }
      : { serviceType: "chat", serviceId: record.id, ...order };
  }

  const account = accountIn(buildDigitalFieldPayload(fields, values));
  // The order that was gone on with may have been for an account that is written in another way.
  const orderedFor = (flow.quote?.outcome && flow.quote.account) || account;
  const customer = describeEntered(fields, values).map((entry) =>
    entry.value === account ? { ...entry, value: orderedFor } : entry,
  );
  return { ...flow, check, values, customer, product, updateField, selectProduct, requestQuote };
}

export type DigitalOrder = ReturnType<typeof useDigitalOrder>;
