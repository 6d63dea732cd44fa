/**
 * The body of a paid order. Its own idempotency key is required, because the request pipeline would replace a missing one by
 * a new key, and the order could then be paid twice.
 */
export type PaidOrder<Key extends string = "client_trx_id"> = object & Readonly<Record<Key, string>>;
