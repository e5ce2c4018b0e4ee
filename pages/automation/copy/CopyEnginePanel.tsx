/*
 * Shows the copy-trading switch with its figures and the warnings beneath. The parent owns the
 * config and the switching; this code derives what to show from the config and a status reading.
 * That reading is used in two ways: its current part feeds the warnings and its last part the
 * figures, so older figures can stay on view without older warnings.
 */
import type { AppConfig } from "#model/config/appConfig";
import type { CopyStatus } from "#model/engine/copyTrading";
import { engineReports } from "#model/engine/engineState";
import { formatPnlUsd, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useIsPaper } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { EngineSwitch, type EngineSwitchTexts } from "../widgets/EngineSwitch";
import { Stakes } from "../widgets/Stakes";
import { StackedStat, signAccent } from "../widgets/stats";

export interface CopyEnginePanelProps {
  config: AppConfig;
  openCopies: number | null;
  status: EngineData<CopyStatus>;
  isBusy: boolean;
  onSwitch: (isEnabled: boolean) => void;
}

/**
 * Switching on has a question because real orders can follow; there is none for switching off, so
 * the user can stop at once.
 */
const texts: EngineSwitchTexts = {
  label: "Enable copy trading",
  live: { title: "LIVE — placing real orders that mirror your followed wallets." },
  notConnected: { title: "Enabled — will mirror trades once your wallet is connected." },
  off: { title: "Off — not following anyone." },
  enableQuestion: {
    title: "Enable copy trading?",
    body: "It will place REAL orders with your Polymarket balance whenever a followed wallet enters a position — and sell when they exit — as soon as your wallet is connected. This runs independently of the main bot.",
    note: <Stakes engine="copy" />,
    confirmLabel: "Enable copy trading",
    danger: true,
  },
};

export function CopyEnginePanel({
  config,
  openCopies,
  status: reading,
  isBusy,
  onSwitch,
}: CopyEnginePanelProps) {
  const { current: status } = reading;
  const isEnabled = config.copyEnabled;
  const isPaper = useIsPaper();
  // The comparison with false matters: without a current status authed is undefined, and an
  // unknown state must not be reported as a missing wallet. Paper mode doesn't give this warning.
  const lacksWallet = isEnabled && !isPaper && status?.authed === false;
  return (
    <>
      <EngineSwitch
        texts={texts}
        isEnabled={isEnabled}
        reading={reading}
        readReport={engineReports.copy}
        isBusy={isBusy}
        onSwitch={onSwitch}
      >
        <CopyFigures following={config.copyWallets.length} openCopies={openCopies} status={reading.last} />
      </EngineSwitch>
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
    </>
  );
}

interface CopyFiguresProps extends Pick<CopyEnginePanelProps, "openCopies"> {
  following: number;
  status: CopyStatus | null;
}

function CopyFigures({ following, openCopies, status }: CopyFiguresProps) {
  const pnlUsd = status?.todayPnlUsd;
  // With no status yet, the count is withheld even if openCopies is known. A count of 0 passes
  // through ??, so it shows as 0 and not as the mark.
  return (
    <section className="copy-figures" aria-label="Copy trading figures">
      <StackedStat label="Following" value={following} />
      <StackedStat label="Open copies" value={(status && openCopies) ?? missingMark} />
      <StackedStat label="Today P&L" value={formatPnlUsd(pnlUsd)} accent={signAccent(pnlUsd)} />
    </section>
  );
}
