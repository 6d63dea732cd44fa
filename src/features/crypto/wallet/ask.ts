import { API } from "../../../services/api";
import { hasFailed, type ReplyEnvelope } from "../../../services/replies";
import { CryptoWalletError } from "./errors";

/** A GET without a body. Throws a `CryptoWalletError` with the given text when the call has failed. */
export async function ask(path: string, failureText: string, body?: object): Promise<ReplyEnvelope> {
  const address = `/api/crypto/v2/${path}`;
  const reply = await (body ? API.workerRequest(address, body) : API.workerRequest(address, {}, "GET"));
  if (hasFailed(reply)) throw new CryptoWalletError(failureText, reply);
  return reply;
}
