/*
 * Reports on the account's ledger and tells the status of a single operation. A report narrows the
 * operations by day, then by the request's filters, and from the same rows it builds both the page
 * and the totals. A status request looks up one operation and answers for the route that was asked
 * about.
 */
import { number, text, type Body } from "../http/body";
import type { Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { findOperation, operationsOf, toMoney, type Operation, type OperationRow } from "../state/ledger";

/**
 * Checks the shape and not the calendar. The fixed width lets dates be compared as strings, which
 * the period checks rely on.
 */
const DAY = /^\d{4}-\d{2}-\d{2}$/;
const MAX_ROWS = 300;

export const financeEndpoints: Endpoints = {
  "POST /api/finance/report": ({ account, body }) => {
    const from = text(body.from);
    const to = text(body.to);
    if (!DAY.test(from) || !DAY.test(to) || from > to) refuse("الفترة المطلوبة غير صحيحة.");
    // The filters produce a new array, so reversing it in place leaves the account's own list in
    // its order.
    const rows = operationsOf(account)
      .filter((operation) => isBetween(operation, from, to))
      .map(({ row }) => row)
      .filter((row) => isAskedFor(row, body))
      .reverse();
    const offset = Math.max(0, number(body.offset));
    // A limit of 0 becomes 20, -5 becomes 1 and 1000 becomes 300.
    const limit = Math.min(MAX_ROWS, Math.max(1, number(body.limit) || 20));
    // The summary covers the whole filtered period, not just the returned page.
    return done({ items: rows.slice(offset, offset + limit), summary: summaryOf(rows), range: { from, to } });
  },

  "POST /api/operations/status": ({ account, body }) => {
    const operation = findOperation(account, text(body.operationRef));
    if (!operation) refuse("لا توجد عملية بهذا الرقم.", {}, 404);
    const status = statusOnRoute(operation, body.route === "north" ? "north" : "south");
    return done({
      status,
      pending: status === "pending",
      statusText: STATUS_TEXTS[status] ?? "",
      checkedAt: Date.now(),
    });
  },
};

const STATUS_TEXTS: Record<string, string> = {
  success: "نفّذ المشغّل العملية.",
  pending: "العملية قيد التنفيذ لدى المشغّل.",
  failed: "لم ينفّذ المشغّل العملية.",
};

/** The status set on the control page, else the order's own, or "failed" on a route that it didn't take. */
function statusOnRoute({ row, operatorStatus }: Operation, route: "south" | "north"): string {
  // An order without a route gives its own status on both routes. One booked on "south" and asked
  // about on "north" gives "failed", unless a status is set for "north".
  return operatorStatus[route] ?? (!row.route || row.route === route ? row.status : "failed");
}

const YEMEN_AHEAD_OF_UTC_MS = 3 * 60 * 60 * 1000;

/** The days are Yemen's, wherever the server is. */
function isBetween({ at }: Operation, from: string, to: string): boolean {
  // An operation at 22:30 UTC on 1 May is 01:30 on 2 May after the shift, so it counts for the
  // 2nd. Both ends of the period are included.
  const day = new Date(at + YEMEN_AHEAD_OF_UTC_MS).toISOString().slice(0, 10);
  return from <= day && day <= to;
}

/** A row's category is named by the service that booked it. The report's filter uses other names for some. */
const FILTER_OF_CATEGORY: Record<string, string> = {
  virtual_number: "virtual_numbers",
  ai_music_assistant: "ai_music",
};

const categoryOf = ({ category }: OperationRow) => FILTER_OF_CATEGORY[category] ?? category;

function isAskedFor(row: OperationRow, { category, kind, status, search }: Body): boolean {
  // An empty search matches each row, because a string always includes the empty string.
  const words = text(search).toLowerCase();
  const searched = [row.title, row.target, row.ref, row.customer_name].map(text).join(" ").toLowerCase();
  return (
    (!category || categoryOf(row) === category) &&
    (!kind || row.kind === kind) &&
    (!status || row.status === status) &&
    searched.includes(words)
  );
}

function summaryOf(rows: OperationRow[]) {
  const total = (kind: OperationRow["kind"]) =>
    toMoney(rows.filter((row) => row.kind === kind).reduce((sum, row) => sum + row.amount_yer, 0));
  return {
    count: rows.length,
    total_debit: total("debit"),
    total_credit: total("credit"),
    total_refund: total("refund"),
  };
}
