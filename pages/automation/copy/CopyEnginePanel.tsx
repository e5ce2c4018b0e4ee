import type { AppConfig } from "#model/config/appConfig";
import type { CopyStatus } from "#model/engine/copyTrading";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { formatPnlUsd, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { CryptoModePill, type EngineMode } from "../widgets/CryptoModePill";
import { type EngineRowState, EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { StackedStat } from "../widgets/stats";

export interface CopyEnginePanelProps {
  config: AppConfig;
  status: CopyStatus | null;
  isBusy: boolean;
  onSwitch: (isEnabled: boolean) => void;
}

const modes: Record<EngineMode, { state: EngineRowState; description: string }> = {
  LIVE: { state: "live", description: "LIVE — placing real orders that mirror your followed wallets." },
  WAITING: { state: "waiting", description: "Enabled — will mirror trades once your wallet is connected." },
  OFF: { state: "off", description: "Off — not following anyone." },
};

const enableQuestion: ConfirmQuestion = {
  title: "Enable copy trading?",
  body: "It will place REAL orders with your Polymarket balance whenever a followed wallet enters a position — and sell when they exit — as soon as your wallet is connected. This runs independently of the main bot. There is no paper mode.",
  confirmLabel: "Enable copy trading",
  danger: true,
};

export function CopyEnginePanel({ config, status, isBusy, onSwitch }: CopyEnginePanelProps) {
  const [confirm, dialog] = useConfirm();
  const isEnabled = config.copyEnabled;
  const mode = !isEnabled ? "OFF" : status?.trading ? "LIVE" : "WAITING";
  const lacksWallet = isEnabled && status !== null && !status.authed;

  const requestSwitch = async (isOn: boolean) => {
    if (!isOn || (await confirm(enableQuestion))) onSwitch(isOn);
  };

  return (
    <>
      <EngineSwitchRow {...modes[mode]} title="Enable copy trading">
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

function CopyFigures({ following, status }: { following: number; status: CopyStatus | null }) {
  const openCopies = useApp(
    ({ positions }) =>
      positions.filter((position) => position.signalSource === "copy" && isOpenPosition(position)).length,
  );
  // For a stopped engine the host answers 0, whatever the day has brought.
  const isEngineRunning = useEngineRunning();
  const reportedPnlUsd = status ? status.todayPnlUsd : 0;
  const pnlUsd = isEngineRunning ? reportedPnlUsd : null;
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
