/*
 * Lays out the dashboard: banners first, then the account's tiles, then the curve with the status
 * card, then the two lists. The equity series and the trading status are read here rather than in
 * their cards, because their errors also feed the page's single problem line. The other parts take
 * what they need from the store themselves.
 */
import { PageFrame } from "#ui/kit/PageFrame";
import { requestAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useApp } from "#ui/shell/store/useApp";
import { useLostRows } from "#ui/shell/store/useLostRows";
import { AccountTiles } from "./AccountTiles";
import { RegionBanner, WinningsBanner } from "./banners";
import { EquityCard } from "./EquityCard";
import { useEquitySeries } from "./equitySeries";
import { LatestSignals } from "./LatestSignals";
import { RecentResolutions } from "./RecentResolutions";
import { StatusCard } from "./status/StatusCard";
import { useTradingStatus } from "./status/tradingReport";
import "./dashboard.css";

/** The account on one screen, and what stands between the user and trading. */
export function DashboardPage({ title, onNav }: PageProps) {
  // The anchor is requested before the navigation, so that the request is already in place when
  // the history page opens.
  const showTrades = () => {
    requestAnchor("history", "trades");
    onNav("history");
  };
  const equity = useEquitySeries();
  const tradingStatus = useTradingStatus();
  const listProblem = useApp(
    ({ positionsStatus, signalsStatus }) => positionsStatus.error ?? signalsStatus.error,
  );
  const lostRows = useLostRows("positions");
  // One problem is shown at a time, the first that isn't null or undefined in this order. The
  // chain has to end in null when all is well: the status card gets "problem !== null", so an
  // undefined would count as a problem.
  const problem = equity.error ?? listProblem ?? tradingStatus.error ?? lostRows;
  return (
    <PageFrame
      title={title}
      subtitle="Live snapshot of your portfolio, signals, and bot health."
      problem={problem}
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <RegionBanner />
        <WinningsBanner />
        <AccountTiles />
        <div className="tavrek-thirds">
          <EquityCard series={equity} />
          <StatusCard tradingStatus={tradingStatus} hasProblem={problem !== null} onNav={onNav} />
        </div>
        <div className="tavrek-halves">
          <LatestSignals onShowAll={() => onNav("signals")} />
          <RecentResolutions onShowAll={showTrades} />
        </div>
      </div>
    </PageFrame>
  );
}
