import { randomBytes } from "node:crypto";
import type { Account } from "./accounts";

export interface Session {
  account: Account;
  deviceId: string;
  accessToken: string;
  secret: string;
  refreshToken: string;
  /** Still accepted until the new tokens are used: the reply that brought them may have been lost. */
  formerRefreshToken: string;
  access: "open" | "expired" | "refused";
  renewal: "open" | "refused";
}

const sessions = new Set<Session>();

export function openSession(account: Account, deviceId: string): Session {
  const session: Session = {
    account,
    deviceId,
    ...newTokens(),
    formerRefreshToken: "",
    access: "open",
    renewal: "open",
  };
  sessions.add(session);
  return session;
}

export function renewSession(session: Session) {
  Object.assign(session, { formerRefreshToken: session.refreshToken, ...newTokens(), access: "open" });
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
  return [...sessions].find((session) => [session.refreshToken, session.formerRefreshToken].includes(token));
}

export function tokensOf(session: Session) {
  return { token: session.accessToken, session_secret: session.secret, refresh_token: session.refreshToken };
}

function newTokens() {
  const token = () => randomBytes(32).toString("hex");
  return { accessToken: token(), secret: token(), refreshToken: token() };
}
