import type { EdgePreset, ScriptRecord } from "#model/engine/scripts";
import { type ScriptRisk, setScriptKnobs } from "#model/scripts/scriptKnobs";
import { tavrek } from "#ui/bridge";
import { unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import type { ToastKind } from "#ui/kit/toasts/useToast";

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

interface Told {
  kind: ToastKind;
  message: string;
}

/** Resolves to what the user is told. */
export async function installPreset(install: PresetInstall): Promise<Told> {
  try {
    return await saveAndEnable(install);
  } catch (error) {
    const message = unknownOutcomeText(error, "Scripts");
    if (message) return { kind: "error", message };
    throw error;
  }
}

/** Sends no mode: the engine creates a script in shadow, and keeps the mode of one that it replaces. */
async function saveAndEnable({ preset, installed, bankrollUsd, risk }: PresetInstall): Promise<Told> {
  const { name } = preset;
  const code = setScriptKnobs(preset.code, bankrollUsd, risk);
  const { id, dryRun, assets } = installed ?? {};
  const shown = installed && { code: installed.code, dryRun, assets };
  const { script: saved, errors } = await tavrek.scripts.save({ ...(id && { id }), code, name }, shown);
  if (!saved)
    return { kind: "error", message: `Could not install: ${errors?.join("; ") || "unknown error"}` };
  // What was on before has been stopped meanwhile, and stays so.
  const isStarting = !saved.enabled && !installed?.enabled;
  const { script } = isStarting
    ? await tavrek.scripts.setEnabled(saved.id, true, { ...shown, code })
    : { script: saved };
  if (!script.enabled)
    return { kind: "warn", message: `${name}: code replaced, but the script was stopped meanwhile.` };

  if (isArmed(script)) {
    const reEnabled = isStarting ? " and re-enabled" : "";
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
