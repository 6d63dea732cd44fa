/**
 * The body of a paid order. Its idempotency key is required: the request pipeline would replace a missing one with a
 * new key, and the order could then be paid twice.
 */
export type PaidOrder<Key extends string = "client_trx_id"> = object & Readonly<Record<Key, string>>;
