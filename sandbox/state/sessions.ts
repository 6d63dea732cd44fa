import { randomBytes } from "node:crypto";
import type { Account } from "./accounts";

export interface Session {
  account: Account;
  deviceId: string;
  accessToken: string;
  secret: string;
  refreshToken: string;
  /** The last renewal, until its tokens are used. Its reply may have been lost, so it can be repeated. */
  renewedBy: { refreshToken: string; requestId: string } | null;
  access: "open" | "expired" | "refused";
  renewal: "open" | "refused";
}

const sessions = new Set<Session>();

export function openSession(account: Account, deviceId: string): Session {
  const session: Session = {
    account,
    deviceId,
    ...newTokens(),
    renewedBy: null,
    access: "open",
    renewal: "open",
  };
  sessions.add(session);
  return session;
}

/**
 * Returns false if the refresh token was used already. A repeated renewal gets the first one's tokens, if they are
 * still valid.
 */
export function renewSession(session: Session, refreshToken: string, requestId: string): boolean {
  if (refreshToken !== session.refreshToken) {
    if (session.renewedBy?.requestId !== requestId) return false;
    if (session.access === "open") return true;
  }
  Object.assign(session, { renewedBy: { refreshToken, requestId }, ...newTokens(), access: "open" });
  return true;
}

export function endSessions(account: Account, isMeant: (session: Session) => boolean = () => true) {
  sessionsOf(account)
    .filter(isMeant)
    .forEach((session) => sessions.delete(session));
}

export function sessionsOf(account: Account): Session[] {
  return [...sessions].filter((session) => session.account === account);
}

export function sessionByAccessToken(token: string): Session | undefined {
  return [...sessions].find((session) => session.accessToken === token);
}

export function sessionByRefreshToken(token: string): Session | undefined {
  if (!token) return undefined;
  return [...sessions].find(({ refreshToken, renewedBy }) =>
    [refreshToken, renewedBy?.refreshToken].includes(token),
  );
}

export function tokensOf(session: Session) {
  return { token: session.accessToken, session_secret: session.secret, refresh_token: session.refreshToken };
}

function newTokens() {
  const token = () => randomBytes(32).toString("hex");
  return { accessToken: token(), secret: token(), refreshToken: token() };
}
