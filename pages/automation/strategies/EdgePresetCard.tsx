import type { EdgePreset, ScriptRecord } from "#model/engine/scripts";
import { readScriptBankroll, readScriptRisk } from "#model/scripts/scriptKnobs";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { Choices } from "#ui/kit/fields/Choices";
import { FormField } from "#ui/kit/fields/FormField";
import { NumberInput } from "#ui/kit/fields/NumberInput";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { useTypedOver } from "#ui/kit/fields/useTypedOver";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, formatPnlUsd, formatUsd, isPositive } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { Pill } from "#ui/kit/Pill";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { riskLevelLabels } from "../scripts/scriptLabels";
import { differsFromPreset, installPreset, isArmed, type PresetInstall } from "./installPreset";

export interface EdgePresetCardProps {
  preset: EdgePreset;
  installed: ScriptRecord | undefined;
  defaultBankrollUsd: number;
  /** The card stays busy until it resolves, so that a second press finds the new script. */
  onInstalled: () => Promise<void>;
  onReview: (scriptId: string) => void;
}

const riskChoices = (["low", "medium", "high"] as const).map((id) => ({ id, label: riskLevelLabels[id] }));

export function EdgePresetCard({
  preset,
  installed,
  defaultBankrollUsd,
  onInstalled,
  onReview,
}: EdgePresetCardProps) {
  const toast = useToast();
  const [confirm, dialog] = useConfirm();
  const { isBusy, run } = useAction();
  const code = installed?.code ?? "";
  const savedBankroll = String(readScriptBankroll(code) ?? defaultBankrollUsd);
  const [bankrollText, setBankrollText] = useTypedOver(savedBankroll);
  const [risk, setRisk] = useTypedOver(readScriptRisk(code) ?? "medium");

  const bankrollUsd = Math.max(0, readNumberField(bankrollText) ?? 0);
  const minUsd = preset.bankrollMin ?? 0;
  const shortfall = bankrollUsd < minUsd ? `Needs at least $${minUsd}` : undefined;

  const requestInstall = async () => {
    const question = installed && replaceQuestion({ preset, installed, bankrollUsd, risk });
    if (question && !(await confirm(question))) return;
    run(() => installPreset({ preset, installed, bankrollUsd, risk }), {
      onSuccess: ({ message, kind }) => toast.push(message, kind),
      errorPrefix: "Install failed: ",
      // Also after a failure: the code may have been saved before enabling it failed.
      onSettled: onInstalled,
    });
  };

  return (
    <article aria-label={preset.name} className="tavrek-card edge-preset">
      <div className="strategy-card">
        <header>
          <h3>{preset.name}</h3>
          {installed && (isArmed(installed) ? <Pill tone="win">LIVE</Pill> : <Pill tone="warn">Shadow</Pill>)}
        </header>
        <p>{preset.tagline}</p>
        <dl className="edge-preset-facts">
          <dt>Honest range:</dt>
          <dd>{preset.expected}</dd>
          <dt className="tavrek-warn">How it loses:</dt>
          <dd>{preset.risks}</dd>
        </dl>
        {installed && <TrackRecord script={installed} />}
      </div>
      <div className="edge-preset-controls">
        <FormField label="Bankroll to allocate" error={shortfall}>
          <NumberInput text={bankrollText} onTextChange={setBankrollText} prefix="$" min={minUsd} step={10} />
        </FormField>
        <FormField label="Risk" isGroup>
          <Choices choices={riskChoices} chosen={risk} onChoose={setRisk} isSmall />
        </FormField>
        <div className="edge-preset-actions" {...ignoreRepeats}>
          {installed && (
            <GlassButton
              isWide
              title="Open the Scripts page to inspect the code, its risk audit, and the arm switch"
              onClick={() => onReview(installed.id)}
            >
              Review & arm
            </GlassButton>
          )}
          <GlassButton
            isWide
            isBusy={isBusy}
            disabled={isBusy || shortfall !== undefined}
            title={shortfall}
            onClick={requestInstall}
          >
            {isBusy ? "Working…" : installed ? "Update settings" : "Install (shadow)"}
          </GlassButton>
        </div>
      </div>
      {dialog}
    </article>
  );
}

function TrackRecord({ script }: { script: ScriptRecord }) {
  const isShadow = !isArmed(script);
  const stats = isShadow ? script.shadowStats : script.stats;
  return (
    <p className="tavrek-box edge-preset-record">
      {stats && isPositive(stats.n) ? (
        <>
          <b>{isShadow ? "Shadow record:" : "Live record:"}</b> {formatNumber(stats.wins)}W /{" "}
          {formatNumber(stats.losses)}L over {formatNumber(stats.n)} entries ·{" "}
          <span className={`tavrek-num ${pnlToneClass(stats.pnlUsd)}`}>{formatPnlUsd(stats.pnlUsd)}</span>
          {isShadow && " (simulated — no money spent)"}
        </>
      ) : (
        `No ${isShadow ? "shadow " : ""}entries yet — ${script.status?.detail || "waiting for a matching market."}`
      )}
    </p>
  );
}

/** Null where nothing but bankroll and risk of a script in shadow changes. */
function replaceQuestion(install: PresetInstall & { installed: ScriptRecord }): ConfirmQuestion | null {
  const { installed, preset } = install;
  if (isArmed(installed)) return replaceArmedQuestion(install);
  if (!differsFromPreset(installed, preset)) return null;
  return {
    title: `Replace the code of “${installed.name}”?`,
    body: "This script's code is not the preset's: it was edited, or the preset has changed since. Installing overwrites it. To keep it, export it on the Scripts page first.",
    confirmLabel: "Replace the code",
    danger: true,
  };
}

function replaceArmedQuestion({
  installed: { name, enabled, stats },
  bankrollUsd,
  risk,
}: PresetInstall & { installed: ScriptRecord }): ConfirmQuestion {
  const record = stats
    ? ` (${formatNumber(stats.wins)}W/${formatNumber(stats.losses)}L, ${formatPnlUsd(stats.pnlUsd)})`
    : "";
  return {
    title: "Replace the code of an ARMED script?",
    body: (
      <ul className="strategy-points">
        <li>
          “{name}” is ARMED — it places real orders with real USDC, and it{" "}
          {enabled ? "is running right now" : "will be re-enabled by this install"}.
        </li>
        <li>
          Installing overwrites its code in place. There is no second arm step: the next time it fires, the
          version you are installing now is the one spending money.
        </li>
        <li>
          Its record so far was made by the OLD code{record} — it does not describe what you are about to run.
        </li>
        <li>
          Bankroll {formatUsd(bankrollUsd)} · risk {riskLevelLabels[risk].toLowerCase()}.
        </li>
      </ul>
    ),
    cancelLabel: "Cancel — leave the armed script alone",
    confirmLabel: "Replace the armed code",
    danger: true,
    maxWidth: 520,
  };
}
