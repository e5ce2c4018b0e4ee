/*
 * Lets the user choose between Paper and Live, set the paper starting balance and reset the paper
 * account. Neither mode is switched directly: going live opens a dialog, and going back asks
 * through a shared hook. The paper figures are polled by a local hook, which also owns the reset
 * and its confirmation dialog, and a helper turns them into the hint under the balance.
 */
import { RotateCcw } from "lucide-react";
import { useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { Choices } from "#ui/kit/fields/Choices";
import { FieldRow, SettingField } from "#ui/kit/fields/FormField";
import { NumberField } from "#ui/kit/fields/NumberField";
import { formatNumber, formatRoi, formatUsd } from "#ui/kit/formatters";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { useAction } from "#ui/kit/useAction";
import { AccountGoLiveModal } from "#ui/shell/accountMode/AccountGoLiveModal";
import { useBackToPaper } from "#ui/shell/accountMode/useBackToPaper";
import { IsolatedDialog } from "#ui/shell/crash/Isolated";
import type { PageId } from "#ui/shell/pages/pageIds";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import "./settings.css";

export interface AccountModePanelProps {
  onNav?: (page: PageId) => void;
}

const REFRESH_MS = 12_000;

const modeHelp = {
  live: "Live: orders spend the real USDC in your wallet. Each engine keeps its own on/off switch and the AI agents their own trade mode; those can only narrow Live. Paper sends no real order, and pauses the stops and exits that manage your real positions.",
  paper:
    "Paper: Polymarket's real order books with imaginary money, no wallet needed. Your orders from the terminal and the phone, standing stops and AI agents all trade the paper book. The engines (main, crypto, copy trading, perps, live scripts) send nothing; their switches stay as set and wait for Live.",
};

const PAPER_BOOK_NOTE =
  "Paper fills are walked out of the real order book at the price you would really have got, with Polymarket's real fees, and are never mixed into your real P&L. Changing the starting balance re-bases the return figure and never alters a simulated fill; a reset empties the paper book back to the starting balance. Live is never touched. AI agents have their own paper accounts on the AI Agents page.";

/** Switches the whole application between Paper and Live, and looks after the user's paper account. */
export function AccountModePanel({ onNav }: AccountModePanelProps) {
  const config = useConfig();
  const change = useConfigChange();
  const backToPaper = useBackToPaper();
  const paper = usePaperAccount(config);
  const [isGoingLive, setIsGoingLive] = useState(false);
  const closeGoLive = () => setIsGoingLive(false);

  // The setting reads Paper before the engine has answered.
  const mode = isAccountLive(config) || backToPaper.busy ? "live" : "paper";
  // Only starts a dialog; the choice on screen moves when the settings themselves change. Choosing
  // the mode already shown does nothing, so Live can't open the dialog a second time.
  const chooseMode = (chosen: typeof mode) => {
    if (chosen === mode) return;
    if (chosen === "live") setIsGoingLive(true);
    else backToPaper.ask();
  };

  return (
    <>
      <Card footer={PAPER_BOOK_NOTE}>
        <div className="tavrek-card-body tavrek-settings-fields">
          <SettingField isGroup label="Account mode" hint={modeHelp[mode]}>
            <Choices
              choices={wordOptions("accountMode", {
                paper: { label: "Paper" },
                live: { label: mode === "live" ? "Live" : "Go live…", tone: "loss" },
              })}
              chosen={mode}
              disabled={backToPaper.busy}
              onChoose={chooseMode}
            />
          </SettingField>
          <SettingField isGroup label="Paper starting balance" hint={describePaperAccount(paper)}>
            <FieldRow>
              <NumberField
                ariaLabel="Paper starting balance"
                prefix="$"
                min={1}
                max={10_000_000}
                value={config.terminalPaperBankrollUsd}
                onChange={(usd) => change({ terminalPaperBankrollUsd: usd })}
              />
              <GlassButton
                icon={RotateCcw}
                isBusy={paper.isResetting}
                disabled={paper.isResetting || backToPaper.busy}
                onClick={paper.askReset}
              >
                Reset paper
              </GlassButton>
            </FieldRow>
          </SettingField>
        </div>
      </Card>
      {paper.dialog}
      {backToPaper.dialog}
      {isGoingLive && (
        <IsolatedDialog onClose={closeGoLive}>
          <AccountGoLiveModal onClose={closeGoLive} onNav={onNav} />
        </IsolatedDialog>
      )}
    </>
  );
}

/**
 * Keeps the reading and the reset together, because a reset has to be followed by a new reading.
 * The caller must render the returned dialog, or the question of askReset would never be seen.
 */
function usePaperAccount({ terminalPaperBankrollUsd: bankrollUsd }: AppConfig) {
  const refresh = useApp(({ refresh }) => refresh);
  // The starting balance is part of the key, so changing it leads to a new reading under the new
  // key instead of leaving the old figures until the next poll.
  const { current, error, loading, invalidate } = useEngineData(
    ["paperStatus", bankrollUsd],
    readPaperStatus,
    {
      everyMs: REFRESH_MS,
      followsAccount: true,
    },
  );
  const [confirm, dialog] = useConfirm();
  const { isBusy, run } = useAction();

  // Waits for the user's answer first; a refusal ends it before the engine is called. isResetting
  // covers the reset itself, not the time the dialog is open.
  const askReset = async () => {
    const isConfirmed = await confirm({
      title: "Reset the paper account?",
      body: <ResetText />,
      confirmLabel: "Reset paper",
      danger: true,
    });
    if (!isConfirmed) return;
    await run(() => tavrek.paper.reset(), {
      success: ({ message }) => message || "Paper account reset.",
      refusal: "Reset failed.",
      // The reset changes the account, the positions and these figures, so all three are read
      // again, side by side. Promise.all hands back one promise for them, so whoever awaits it
      // waits for the slowest.
      onSettled: () => Promise.all([refresh.account(), refresh.positions(), invalidate()]),
    });
  };
  // An error hides the earlier figures, even if some are at hand: the hint then says that the
  // account can't be reported instead of showing a balance that may be out of date.
  return { status: error ? null : current, isLoading: loading, askReset, isResetting: isBusy, dialog };
}

/** Fails where the host answers null: the engine is down, silent, or too old for it. */
async function readPaperStatus() {
  const status = await tavrek.paper.status();
  // Thrown, not returned, so that a null answer arrives in usePaperAccount as an error like a
  // failed call does.
  if (!status) throw new Error("The paper account could not be read.");
  return status;
}

type PaperAccount = ReturnType<typeof usePaperAccount>;

/** Reads the balance itself: one typed just before the click is stored only after the dialog has opened. */
function ResetText() {
  // The dialog is given this component, not a finished sentence, so the amount follows the
  // settings while the question is open.
  const bankrollUsd = useConfig(({ terminalPaperBankrollUsd }) => terminalPaperBankrollUsd);
  return (
    <p>
      Every paper position, resting paper order and paper fill of YOUR paper account is deleted, and paper
      cash goes back to {formatUsd(bankrollUsd)}. Your agents' own paper accounts, your wallet and its history
      are not touched. This cannot be undone.
    </p>
  );
}

/**
 * Loading is checked first, because a status that hasn't arrived yet is no sign of a stopped
 * engine.
 */
function describePaperAccount({ status, isLoading }: PaperAccount): string {
  if (isLoading) return "Reading the paper account…";
  if (status === null) {
    return "The engine can’t report the paper account yet (stopped, or an older build). Track → Paper shows it.";
  }
  // The return is left out as a whole when it isn't a number, so no empty part remains between the
  // dots: three parts instead of four. A return of 0 is a number and is shown, which a plain truth
  // check would drop.
  return [
    `Paper cash ${formatUsd(status.cashUsd)}`,
    `equity ${formatUsd(status.equityUsd)}`,
    ...(typeof status.returnPct === "number" ? [formatRoi(status.returnPct, 2)] : []),
    `${formatNumber(status.openPositions)} open`,
  ].join(" · ");
}
