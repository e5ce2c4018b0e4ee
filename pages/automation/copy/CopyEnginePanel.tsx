import { isAccountLive } from "#model/agents/goLive/tradingModes";
import type { AppConfig } from "#model/config/appConfig";
import type { CopyStatus } from "#model/engine/copyTrading";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { formatPnlUsd, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { CryptoModePill, type EngineMode } from "../widgets/CryptoModePill";
import { type EngineRowState, EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { StackedStat } from "../widgets/stats";
import { useUnconfirmedSwitch } from "../widgets/unconfirmedSwitch";

export interface CopyEnginePanelProps {
  config: AppConfig;
  status: CopyStatus | null;
  isBusy: boolean;
  onSwitch: (isEnabled: boolean) => void;
}

const rowStates: Record<EngineMode, EngineRowState> = { LIVE: "live", WAITING: "waiting", OFF: "off" };

const enableQuestion: ConfirmQuestion = {
  title: "Enable copy trading?",
  body: "It will place REAL orders with your Polymarket balance whenever a followed wallet enters a position — and sell when they exit — as soon as your wallet is connected. This runs independently of the main bot. There is no paper mode.",
  confirmLabel: "Enable copy trading",
  danger: true,
};

export function CopyEnginePanel({ config, status, isBusy, onSwitch }: CopyEnginePanelProps) {
  const [confirm, dialog] = useConfirm();
  const isEnabled = config.copyEnabled;
  const [mode, description] = describeEngine(config, status, useUnconfirmedSwitch(isEnabled)?.title);
  const lacksWallet = isEnabled && status?.authed === false;

  const requestSwitch = async (isOn: boolean) => {
    if (!isOn || (await confirm(enableQuestion))) onSwitch(isOn);
  };

  return (
    <>
      <EngineSwitchRow state={rowStates[mode]} title="Enable copy trading" description={description}>
        <CopyFigures following={config.copyWallets.length} status={status} />
        <CryptoModePill mode={mode} />
        <PlainSwitch
          label="Enable copy trading"
          checked={isEnabled}
          // Stopping never waits for another change.
          disabled={isBusy && !isEnabled}
          onChange={requestSwitch}
        />
      </EngineSwitchRow>
      <div className="copy-warnings">
        <EngineDownBanner />
        <NoticeBox tone="warn">
          {lacksWallet &&
            "Enabled, but no wallet is connected — connect on the Wallet page to start mirroring trades."}
        </NoticeBox>
        <NoticeBox tone="bad">
          {status?.lossLimitHit &&
            "Daily loss limit hit — no new copies today. Open positions are still managed."}
        </NoticeBox>
      </div>
      {dialog}
    </>
  );
}

function describeEngine(
  config: AppConfig,
  status: CopyStatus | null,
  unconfirmedText: string | undefined,
): [EngineMode, description: string] {
  // An engine that hasn't taken the newest settings trades on after it was switched off.
  if (status?.trading && (config.copyEnabled || unconfirmedText))
    return ["LIVE", unconfirmedText ?? "LIVE — placing real orders that mirror your followed wallets."];
  if (!config.copyEnabled) return ["OFF", "Off — not following anyone."];
  if (unconfirmedText) return ["WAITING", unconfirmedText];
  if (!status) return ["WAITING", "Enabled — waiting for the engine to report."];
  if (!status.authed) return ["WAITING", "Enabled — will mirror trades once your wallet is connected."];
  return isAccountLive(config)
    ? ["WAITING", "Enabled — no new copies are being placed right now."]
    : ["WAITING", "Enabled — will place real orders once the app is Live."];
}

function CopyFigures({ following, status }: { following: number; status: CopyStatus | null }) {
  const openCopies = useApp(
    ({ positions }) =>
      positions.filter((position) => position.signalSource === "copy" && isOpenPosition(position)).length,
  );
  const pnlUsd = status?.todayPnlUsd;
  return (
    <section className="copy-figures" aria-label="Copy trading figures">
      <StackedStat label="Following" value={following} />
      <StackedStat label="Open copies" value={openCopies} />
      <StackedStat
        label="Today P&L"
        value={formatPnlUsd(pnlUsd)}
        accent={isMissing(pnlUsd) ? undefined : pnlUsd >= 0 ? "good" : "bad"}
      />
    </section>
  );
}
