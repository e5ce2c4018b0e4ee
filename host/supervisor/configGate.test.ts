/*
 * Checks which requests findRefusal holds back, with one table row for a method and its
 * parameters. The last three columns name what is awaited in Paper with a pending mode, in Live
 * with a pending mode, and in Live with refused settings; null means that the request may go.
 */
import { expect, test } from "vitest";
import type { EngineMethod } from "#model/engine/protocol";
import { findRefusal } from "./configGate";

/**
 * These words are part of the refusal text, so they have to match `awaited` in the gate.
 */
const mode = "the change of mode";
const settings = "the settings";

test.each<
  [EngineMethod, params: object, inPaper: string | null, inLive: string | null, refused: string | null]
>([
  ["terminalStanding", { action: "add" }, mode, mode, null],
  ["terminalStanding", { action: "arm", armed: true }, mode, mode, null],
  ["terminalStanding", { action: "arm", armed: false }, null, null, null],
  ["terminalStanding", { action: "cancel" }, null, null, null],
  ["terminalSellPosition", {}, mode, null, null],
  ["perpsFlatten", {}, mode, null, null],
  ["perpsLink", {}, mode, null, null],
  ["setCredentials", {}, mode, null, null],
  ["autopilotRunNow", {}, mode, null, settings],
  ["scriptSetEnabled", { enabled: true }, mode, null, settings],
  ["scriptSetEnabled", { enabled: false }, null, null, null],
  ["scriptSetDryRun", { dryRun: false }, mode, null, settings],
  ["scriptSetDryRun", { dryRun: true }, null, null, null],
  ["scriptSave", { id: "s1" }, mode, null, null],
  ["scriptSave", { code: "" }, null, null, null],
  ["scriptSetAssets", {}, mode, null, null],
  ["clearHistory", {}, mode, null, settings],
  ["factoryReset", {}, mode, null, settings],
  ["terminalFlattenWallet", {}, null, null, null],
  ["terminalCancel", {}, null, null, null],
  ["perpsCancelAll", {}, null, null, null],
])(
  "%s of %j waits in Paper for %s, in Live for %s, and while the engine refuses the settings for %s",
  (method, params, ...expected) => {
    const ask = (isLive: boolean, isModePending: boolean, isRefused: boolean) =>
      findRefusal(method, params as never, { isLive, isModePending, isRefused });
    // The Paper case sets both flags, which shows that the mode is the reason given there even
    // when the settings are refused too.
    const reasons = [ask(false, true, true), ask(true, true, false), ask(true, false, true)];
    expect(reasons).toEqual(
      expected.map((awaited) => awaited && `Waiting for the engine to take ${awaited}. Nothing was sent.`),
    );
    // Refused settings alone hold nothing back in Paper, whatever the row.
    expect(ask(false, false, true)).toBeNull();
  },
);
