import { mayTradeByOldConfig } from "#model/engine/isConfigPending";
import type { EdgePreset, ScriptRecord } from "#model/engine/scripts";
import { type ScriptRisk, setScriptKnobs } from "#model/scripts/scriptKnobs";
import { CONFIG_PENDING_TEXT } from "#model/texts/configPendingText";
import { tavrek } from "#ui/bridge";
import type { ToastKind } from "#ui/kit/toasts/useToast";
import {
  noteWish,
  scriptRequests,
  sendUnlessTakenBack,
  tellIfUnknown,
  trackRequest,
} from "../scripts/scriptRequests";
import { startOf } from "../scripts/scriptsState";

export interface PresetInstall {
  preset: EdgePreset;
  /** The script that an earlier install made; its code is replaced. */
  installed: ScriptRecord | undefined;
  bankrollUsd: number;
  risk: ScriptRisk;
}

/** A quarter of the account's starting bankroll, or twice the preset's minimum while there is none. */
export function defaultBankrollUsd(
  { bankrollMin }: Pick<EdgePreset, "bankrollMin">,
  startBankrollUsd: number,
): number {
  const minUsd = bankrollMin ?? 0;
  return Math.max(minUsd, Math.round(startBankrollUsd / 4) || 2 * minUsd);
}

export function isArmed(script: ScriptRecord | undefined): boolean {
  return script?.dryRun === false;
}

/** Whether the script holds other code than the preset installs; bankroll and risk don't count. */
export function differsFromPreset(script: ScriptRecord, preset: EdgePreset): boolean {
  const plain = (code: string) => setScriptKnobs(code, 0, "low").trim();
  return plain(script.code) !== plain(preset.code);
}

/**
 * Saves and enables the preset's script, and resolves to what the user is told. It sends no mode: the engine creates
 * a script in shadow, and keeps the mode of one that it replaces.
 */
export async function installPreset({
  preset,
  installed,
  bankrollUsd,
  risk,
}: PresetInstall): Promise<{ kind: ToastKind; message: string }> {
  const { name } = preset;
  if (installed?.enabled && (await isHeldBack(installed)))
    return { kind: "warn", message: `${name}: nothing was changed. ${CONFIG_PENDING_TEXT}` };
  const code = setScriptKnobs(preset.code, bankrollUsd, risk);
  const before = scriptRequests.getSnapshot();
  const { script: saved, errors } = await trackRequest("save", () =>
    tellIfUnknown(tavrek.scripts.save({ ...(installed && { id: installed.id }), code, name })),
  );
  if (!saved)
    return { kind: "error", message: `Could not install: ${errors?.join("; ") || "unknown error"}` };
  // The answer may be late, and then it tells what the script was.
  const { scripts } = await tavrek.scripts.list();
  const script = scripts.find(({ id }) => id === saved.id) ?? saved;
  if (!script.enabled) {
    const stopped = {
      kind: "warn",
      message: `${name}: code replaced, but not enabled. The script was stopped or armed meanwhile.`,
    } as const;
    const isSwitchedSince = scriptRequests.getSnapshot().wanted !== before.wanted;
    // To start what was stopped or armed since would spend unasked.
    if (installed?.enabled || isSwitchedSince || isArmed(script) !== isArmed(installed)) return stopped;
    if (await isHeldBack(script)) {
      return {
        kind: "warn",
        message: `${name}: ARMED code replaced, but not enabled. ${CONFIG_PENDING_TEXT}`,
      };
    }
    const start = startOf(script.id);
    noteWish(start, true);
    await trackRequest(start, () =>
      tellIfUnknown(sendUnlessTakenBack(start, (isOn) => tavrek.scripts.setEnabled(script.id, isOn))),
    );
    if (!scriptRequests.getSnapshot().wanted[start]) return stopped;
  }

  // By the engine's word: the script may have been armed since the card was drawn.
  if (isArmed(script)) {
    const reEnabled = script.enabled ? "" : " and re-enabled";
    return {
      kind: "warn",
      message: `${name}: ARMED code replaced${reEnabled} — the next time it fires it runs this version with real money.`,
    };
  }
  return {
    kind: "success",
    message: installed
      ? `${name}: shadow code replaced — still in shadow, still spending nothing.`
      : `${name} installed in shadow mode — it now builds a track record without spending money`,
  };
}

async function isHeldBack(script: ScriptRecord): Promise<boolean> {
  return isArmed(script) && mayTradeByOldConfig(await tavrek.backend.info());
}
