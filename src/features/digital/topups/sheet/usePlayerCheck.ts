/*
 * Runs the player check and keeps its latest outcome. verify handles missing input on the spot,
 * and otherwise lets ask send the request. forget and ask both call startCheck, which makes
 * replies to earlier requests outdated, so a slow reply can't bring back a name after the player
 * ID was edited.
 */
import { useState } from "react";
import { useLatestOnly } from "../../../../frame/useLatestOnly";
import { useOneAtATime } from "../../../../frame/useOneAtATime";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import type { PlayerVerificationResult } from "../../../../services/endpoints/digitalServices";
import { getPlayerVerificationExtra, resolveGameVerificationServiceId } from "../fields/gameFields";
import { buildDigitalFieldPayload, findMissingField, type FieldValues } from "../fields/identityFields";
import type { DigitalService } from "../service";

/**
 * Check ok before reading further: a name exists just on success, a message just on failure.
 */
export type PlayerCheckResult = { ok: true; name: string } | { ok: false; message: string };

/** Asks the server for the player's name. Orders can be placed without this check. */
export function usePlayerCheck({ record, fields, supportsPlayerCheck }: DigitalService) {
  const [isChecking, runAlone] = useOneAtATime();
  const [result, setResult] = useState<PlayerCheckResult | null>(null);
  const startCheck = useLatestOnly();

  /** Call it when a field changes. Drops the result, even one that is still loading. */
  function forget(): void {
    // Starts a new turn without a request. A reply still on its way then fails the isNewest test
    // in ask.
    startCheck();
    setResult(null);
  }

  function verify(values: FieldValues): void {
    // Does nothing for a service without this check, or while one is running.
    if (!supportsPlayerCheck || isChecking) return;
    const missing = findMissingField(fields, values);
    if (missing) setResult({ ok: false, message: `أدخل ${missing.label} أولًا.` });
    else void runAlone(() => ask(values));
  }

  async function ask(values: FieldValues): Promise<void> {
    // Has to be taken before the request is awaited, so that a later forget can outdate it.
    const isNewest = startCheck();
    dismissKeyboard();
    setResult(null);
    const reply = await API.verifyPlayer(
      resolveGameVerificationServiceId(record),
      buildDigitalFieldPayload(fields, values).playerId,
      getPlayerVerificationExtra(fields, values),
    );
    // Example: the user edits the ID while the request runs. forget has cleared the result,
    // isNewest() is false, and the reply is dropped.
    if (isNewest()) setResult(readResult(reply));
  }

  return { isChecking, result, playerName: result?.ok ? result.name : "", forget, verify };
}

function readResult(reply: PlayerVerificationResult): PlayerCheckResult {
  return reply.success ? { ok: true, name: reply.name } : { ok: false, message: reply.error };
}
