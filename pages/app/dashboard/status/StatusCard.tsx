/*
 * Gathers backend, credentials, settings and account from the stores and takes the trading status
 * from its parent, then stacks status lines, scanner figures and the diagnosis in one card.
 * listStatusLines decides which lines appear; this code only tells it whether the page already
 * reports trouble elsewhere. The diagnosis is left out until there is a status. A line's button
 * goes back up through onNav with the page to open.
 */
import { CircleAlert, CircleCheck } from "lucide-react";
import type { ScannerRecord } from "#model/engine/ledger";
import type { TradingStatus } from "#model/engine/tradingStatus";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { MiniStat } from "#ui/kit/figures/MiniStat";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatAgo } from "#ui/kit/formatters";
import { toneClasses } from "#ui/kit/toneClasses";
import type { PageId } from "#ui/shell/pages/pageIds";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { useCurrentScannerStats } from "#ui/shell/store/useCurrentScannerStats";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { regionLimit } from "../regionLimit";
import { listStatusLines, type StatusLine } from "./listStatusLines";
import { TradingDiagnosis } from "./TradingDiagnosis";

type Nav = (page: PageId) => void;

interface StatusCardProps {
  tradingStatus: EngineData<TradingStatus>;
  /** The page can't show the newest figures, and says why. */
  hasProblem: boolean;
  onNav: Nav;
}

export function StatusCard({ tradingStatus, hasProblem, onNav }: StatusCardProps) {
  const backend = useApp(({ backend }) => backend);
  const credentials = useApp(({ credentials }) => credentials);
  const config = useConfig();
  const account = useCurrentAccount();
  const status = tradingStatus.standIn ?? tradingStatus.current;
  // Also true while there is no account. It holds back just the all-good line; lines about the
  // wallet or a paused engine still appear.
  const hasBanner =
    hasProblem || !account || regionLimit(account) !== null || Boolean(account.unredeemedWinningsStale);
  return (
    <Card header="Status">
      <div className="tavrek-card-body">
        {listStatusLines({ backend, credentials, config, tradingStatus: status, hasBanner }).map((line) => (
          <StatusRow key={line.label} line={line} onNav={onNav} />
        ))}
        <ScannerFigures />
        {status && <TradingDiagnosis status={status} />}
      </div>
    </Card>
  );
}

function StatusRow({ line: { label, tone, action }, onNav }: { line: StatusLine; onNav: Nav }) {
  // Warn and bad share the alert icon, so the tone's class is what tells them apart.
  const Icon = tone === "good" ? CircleCheck : CircleAlert;
  return (
    <div className="tavrek-statusline">
      <Icon className={`tavrek-icon ${toneClasses[tone]}`} aria-hidden />
      <span>{label}</span>
      {action && (
        <GlassButton isSmall onClick={() => onNav(action.page)}>
          {action.label}
        </GlassButton>
      )}
    </div>
  );
}

/** What the scanners have seen, and how often they were right. */
function ScannerFigures() {
  const stats = useCurrentScannerStats();
  // Null statistics become an empty object here, so each figure is undefined instead of the
  // destructuring throwing.
  const { whales, momentum, marketsTracked, lastTradeScanAt } = stats ?? {};
  return (
    <div className="tavrek-ministats">
      <MiniStat label="Whales seen" value={<ValueCell v={whales?.total} />} />
      <MiniStat label="Whales hit" value={<HitRate scanner={whales} />} />
      <MiniStat label="Momentum seen" value={<ValueCell v={momentum?.total} />} />
      <MiniStat label="Momentum hit" value={<HitRate scanner={momentum} />} />
      <MiniStat label="Markets" value={<ValueCell v={marketsTracked} />} />
      <MiniStat label="Last scan" value={formatAgo(lastTradeScanAt)} />
    </div>
  );
}

function HitRate({ scanner }: { scanner?: ScannerRecord }) {
  // Compares strictly with zero: a scanner without a record gives undefined and falls through to
  // the plain cell, which doesn't claim that nothing was settled.
  if (scanner?.resolved === 0) return <ValueCell title="No signal has been settled yet" />;
  return <ValueCell v={scanner?.winRate} fmt={(percent) => `${percent.toFixed(1)}%`} />;
}
