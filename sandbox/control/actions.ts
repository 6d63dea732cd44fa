import { POINTERS, published, RELEASES } from "../content/updates";
import { settleSends } from "../crypto/wallet";
import { number, text, type Body } from "../http/body";
import { FAULT_KINDS, plantFault } from "../http/faults";
import { REPEAT_KINDS, repeatsOf } from "../http/repeats";
import { refuse, type Reply } from "../http/replies";
import { oldStyle, oldStylesOf } from "../music/compositionStyles";
import { accountByPhone, allAccounts, openAccount, type Account } from "../state/accounts";
import { announcementOf, ANNOUNCEMENT_KINDS } from "../state/announcements";
import { approvalRequests, decide, statusOf, type Decision } from "../state/approvals";
import { addDevice } from "../state/devices";
import { book, findOperation, operationsOf, settleOperation, toMoney, type Movement } from "../state/ledger";
import { addNotification, type Message } from "../state/notifications";
import { creditPayment, isFinal, paymentsOf } from "../state/payments";
import { sessionsOf, type Session } from "../state/sessions";
import { publishTariff, tariffOf } from "../telecom/tariff";
import { push } from "./events";

/**
 * POST /sandbox/control/<action> with a JSON body. `phone` names an account by its phone number.
 *
 * | action         | body                                          | what it does
 * |----------------|-----------------------------------------------|----------------------------------------------------
 * | account        | region?, balance?, devicesWait?               | a new account: { phone, password, unique_id, id }
 * | balance        | phone, balance                                | sets the balance, booked as an adjustment
 * | operations     | phone, count?, operation?                     | books operations "from another phone": { refs }
 * | operator       | phone, ref, south?, north?                    | the operation's status at the operator, per route
 * | settle         | phone, ref?, result? (success, failed)        | decides pending orders, transfers, top-ups, sends
 * | policy         | phone, prices? (true, false)                  | publishes the next price list, raised or lowered
 * | notify         | phone?, action?, title?, body?, type?, data?, | "receive" or "tap" a notification on open pages; its
 * |                | push?, record? (false), count?, minutesAgo?   | record, which a sync brings, needs a phone
 * | announcement   | phone, kind                                   | the home page's announcement: ANNOUNCEMENT_KINDS
 * | decide         | phone, decision (approved, rejected, expired) | decides the number's waiting approval requests
 * | device         | phone, name?                                  | another device of the account waits for approval
 * | old-styles     | phone, count?                                 | the server still keeps 120 styles of the account
 * | expire         | phone                                         | access tokens expire: the next call renews
 * | refuse-renewal | phone                                         | the same, and the renewal is refused
 * | refuse-session | phone                                         | the session is refused for good
 * | publish        | pointer?, release?                            | a new update or APK: content/updates.ts
 * | repeats        | phone, kind                                   | what repeated orders get: http/repeats.ts
 * | fault          | path, kind, phone?, delayMs?, times?, reply?  | the next request to the path fails: http/faults.ts
 */
export const ACTIONS: Record<string, (body: Body) => Reply> = {
  account: ({ region, balance, devicesWait }) => {
    const isNorth = region === "north";
    const { phone, password, unique_id, id } = openAccount({
      phone: `${isNorth ? "73" : "77"}${5_000_000 + allAccounts().length}`,
      password: "sarvo1234",
      name: "ناصر عوض مبارك التجربة",
      region: isNorth ? "north" : "south",
      balance: balance === undefined ? 250000 : number(balance),
      devicesWait: devicesWait === true,
    });
    return { phone, password, unique_id, id };
  },

  balance: (body) => {
    const account = accountOf(body);
    const amount = toMoney(number(body.balance) - account.balance);
    book(account, { title: "تسوية رصيد", category: "wallet", kind: "adjust", amount });
    return { balance: account.balance };
  },

  operations: (body) => {
    const account = accountOf(body);
    const count = number(body.count) || 30;
    const refs = Array.from({ length: count }, (_, index) => {
      const operation = { ...rechargeElsewhere(account, index), ...(body.operation as Partial<Movement>) };
      return book(account, operation).ref;
    });
    return { refs, balance: account.balance };
  },

  operator: (body) => {
    const operation = findOperation(accountOf(body), text(body.ref)) ?? refuse("There is no such operation.");
    for (const route of ["south", "north"] as const) {
      if (body[route]) operation.operatorStatus[route] = text(body[route]);
    }
    return {};
  },

  settle: (body) => {
    const account = accountOf(body);
    const isDone = body.result !== "failed";
    const isMeant = (reference: string) => !body.ref || body.ref === reference;
    const operations = operationsOf(account).filter(
      ({ row }) => row.status === "pending" && isMeant(row.ref),
    );
    const payments = paymentsOf(account).filter((payment) => !isFinal(payment) && isMeant(payment.reference));
    for (const operation of operations) settleOperation(account, operation, isDone);
    for (const payment of payments) {
      if (isDone) creditPayment(account, payment);
      else Object.assign(payment, { state: "failed", checkout: "refused" });
    }
    const sends = body.ref ? 0 : settleSends(account, isDone);
    return { settled: operations.length + payments.length + sends, balance: account.balance };
  },

  policy: (body) => {
    const account = accountOf(body);
    publishTariff(account, { isRaised: !tariffOf(account).isRaised, hasPrices: body.prices !== false });
    return { revision: tariffOf(account).revision };
  },

  notify: (body) => {
    const data = (body.data ?? {}) as Body;
    const message: Message = {
      title: text(body.title) || "سارفو",
      body: text(body.body) || "وصلك إشعار جديد.",
      type: text(body.type) || "info",
      canonical_operation_uid: text(data.operationUid),
      public_reference: text(data.publicReference),
      image_url: text(data.imageUrl),
      media_key: text(data.mediaKey),
    };
    const isKept = Boolean(body.phone) && body.record !== false;
    const records = Array.from({ length: isKept ? number(body.count) || 1 : 0 }, () =>
      addNotification(accountOf(body), message),
    );
    const kept = records.at(-1);
    const identifier = kept?.notification_id ?? `notice-${Date.now()}`;
    if (body.push === false) return { identifier };
    return {
      identifier,
      pages: push({
        action: body.action === "tap" ? "tap" : "receive",
        title: message.title,
        body: message.body,
        data: { id: kept?.id, notification_id: identifier, type: message.type, ...data },
        identifier,
        date: Date.now() - number(body.minutesAgo) * 60_000,
      }),
    };
  },

  announcement: (body) => {
    const kind =
      ANNOUNCEMENT_KINDS.find((known) => known === body.kind) ??
      refuse(`kind: ${ANNOUNCEMENT_KINDS.join(", ")}.`);
    announcementOf(accountOf(body)).kind = kind;
    return {};
  },

  decide: (body) => {
    const decision = text(body.decision) as Decision;
    if (!["approved", "rejected", "expired"].includes(decision))
      refuse("decision: approved, rejected or expired.");
    const waiting = approvalRequests.filter(
      (request) => request.phone === body.phone && statusOf(request) === "pending",
    );
    for (const request of waiting) decide(request, decision);
    return { decided: waiting.length };
  },

  device: (body) => {
    const { id } = addDevice(accountOf(body), `elsewhere-${Date.now()}`, text(body.name) || "Galaxy A15");
    return { id };
  },

  "old-styles": (body) => {
    const count = number(body.count) || 120;
    oldStylesOf(accountOf(body)).push(...Array.from({ length: count }, (_, index) => oldStyle(index)));
    return {};
  },

  expire: (body) => changeSessions(body, { access: "expired" }),
  "refuse-renewal": (body) => changeSessions(body, { access: "expired", renewal: "refused" }),
  "refuse-session": (body) => changeSessions(body, { access: "refused", renewal: "refused" }),

  publish: ({ pointer, release }) => {
    if (pointer && !Object.hasOwn(POINTERS, text(pointer)))
      refuse(`pointer: ${Object.keys(POINTERS).join(", ")}.`);
    if (release && !Object.hasOwn(RELEASES, text(release)))
      refuse(`release: ${Object.keys(RELEASES).join(", ")}.`);
    Object.assign(published, pointer && { pointer }, release && { release });
    return { ...published };
  },

  repeats: (body) => {
    const kind =
      REPEAT_KINDS.find((known) => known === body.kind) ?? refuse(`kind: ${REPEAT_KINDS.join(", ")}.`);
    repeatsOf(accountOf(body)).kind = kind;
    return {};
  },

  fault: (body) => {
    const kind =
      FAULT_KINDS.find((known) => known === body.kind) ?? refuse(`kind: ${FAULT_KINDS.join(", ")}.`);
    const { path, phone } = body;
    plantFault({
      path: text(path),
      kind,
      phone: text(phone),
      delayMs: number(body.delayMs) || 3000,
      times: number(body.times) || 1,
      reply: (body.reply ?? {}) as Reply,
    });
    return {};
  },
};

function accountOf(body: Body): Account {
  return accountByPhone(text(body.phone)) ?? refuse("There is no account with this phone.", {}, 404);
}

function changeSessions(body: Body, change: Partial<Session>): Reply {
  const sessions = sessionsOf(accountOf(body));
  for (const session of sessions) Object.assign(session, change);
  return { sessions: sessions.length };
}

function rechargeElsewhere({ region }: Account, index: number): Movement {
  return {
    title: "سداد رصيد",
    category: "telecom",
    kind: "debit",
    amount: 102,
    target: String(770_100_100 + index),
    route: region,
    details: { operationKind: "recharge", operationLabel: "شحن / سداد رصيد" },
  };
}
