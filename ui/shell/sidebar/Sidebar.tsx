/*
 * Builds the sidebar from the brand row, the navigation and the wallet card, each in an Isolated
 * of its own. The page and its setter go straight through to the navigation. The other two take no
 * props: they read the host, the store and shared hooks themselves. The wallet card joins three
 * sources, namely the account for its figures, the config for mode and activity, and the backend
 * for the dot.
 */
import { Compass, Share2, Wallet } from "lucide-react";
import { useEffect, useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import { tavrek } from "#ui/bridge";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatUsd, missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { Pill } from "#ui/kit/Pill";
import { Isolated, IsolatedDialog } from "../crash/Isolated";
import { MascotSprite } from "../play/MascotSprite";
import { StatsCardModal } from "../play/StatsCardModal";
import { useApp } from "../store/useApp";
import { useBackendRunning } from "../store/useBackendRunning";
import { useCurrentAccount } from "../store/useCurrentAccount";
import { summarizeTrading } from "../topBar/tradingSummary";
import { useTourControls } from "../tour/useTourControls";
import { Navigation, type NavigationProps } from "./Navigation";
import "./sidebar.css";
import "./brandRow.css";

const DEFAULT_ACCOUNT = "Default";

/**
 * Looked up by mode, whose key is also printed as the pill's text. The const assertion keeps the
 * tones as the literals "loss" and "warn" instead of plain strings.
 */
const modes = {
  live: {
    pill: "loss",
    title: "LIVE: your real Polymarket wallet. Orders spend real money.",
    engine: "LIVE",
  },
  paper: {
    pill: "warn",
    title:
      "PAPER: real Polymarket order books, imaginary money. The terminal, phone and agents trade paper, and the engines send nothing.",
    engine: "PAPER · engine held",
  },
} as const;

export function Sidebar({ page, setPage }: NavigationProps) {
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-sidebar tavrek-chrome">
      <Isolated>
        <BrandRow />
      </Isolated>
      <Isolated>
        <Navigation page={page} setPage={setPage} />
      </Isolated>
      <Isolated>
        <WalletCard />
      </Isolated>
    </GlassPanel>
  );
}

function BrandRow() {
  const account = useAccountName();
  const { startTour } = useTourControls();
  const [isStatsOpen, setIsStatsOpen] = useState(false);
  // Shared by the wrapper and the card, so that either can close the dialog.
  const closeStats = () => setIsStatsOpen(false);
  return (
    <div className="tavrek-brand">
      <MascotSprite size={38} title="Tavrek" />
      <div>
        <div className="tavrek-brand-name">Tavrek</div>
        <button type="button" title="Open your shareable stats card" onClick={() => setIsStatsOpen(true)}>
          <Share2 className="tavrek-icon tavrek-icon-sm" aria-hidden />
          <span>{account === DEFAULT_ACCOUNT ? "Tavrek Stats" : `${account} · Stats`}</span>
        </button>
      </div>
      <IconButton icon={Compass} label="Take the app tour" data-tour="tour-info" onClick={startTour} />
      {isStatsOpen && (
        <IsolatedDialog onClose={closeStats}>
          <StatsCardModal onClose={closeStats} />
        </IsolatedDialog>
      )}
    </div>
  );
}

function useAccountName(): string {
  const [name, setName] = useState(DEFAULT_ACCOUNT);
  useEffect(() => {
    // A failed request is swallowed here, and the default name stays. The empty dependency list
    // means that the name is not read again while the row is mounted.
    tavrek.accounts.current().then(setName, () => undefined);
  }, []);
  return name;
}

function WalletCard() {
  // There may be no account yet, so the amounts below can reach formatUsd as undefined.
  const account = useCurrentAccount();
  const isAnythingOn = useApp(({ config }) => {
    const { enginesOn, agents } = summarizeTrading(config);
    // One engine that is on is enough, and so are agents that trade live while every engine is
    // off.
    return enginesOn > 0 || agents === "live";
  });
  const isRunning = useBackendRunning();
  // Has three states: true, false, and null while the config is null. The checks against null
  // below depend on this, so don't turn it into a plain boolean.
  const isLive = useApp(({ config }) => config && isAccountLive(config));
  // Null falls to "paper" here, but that never shows: without a config the pill is left out and
  // the footer prints the missing mark.
  const mode = isLive ? "live" : "paper";
  // With something on, a paper account reads "PAPER · engine held" and a live one "LIVE"; with
  // nothing on, both read "PAUSED". The dot beside it follows the backend instead, so "PAUSED" can
  // stand next to a running one.
  const engineState = isAnythingOn ? modes[mode].engine : "PAUSED";
  return (
    <GlassPanel preset="card" live={false} className="tavrek-card tavrek-wallet" data-tour="wallet">
      <header>
        <Wallet className="tavrek-icon" aria-hidden />
        Wallet
        {isLive !== null && (
          <Pill tone={modes[mode].pill} caps data-testid="account-mode-pill" title={modes[mode].title}>
            {mode}
          </Pill>
        )}
      </header>
      <div className="tavrek-num tavrek-wallet-total">{formatUsd(account?.totalUsd)}</div>
      <p>
        cash {formatUsd(account?.cashUsd)} · port {formatUsd(account?.portfolioUsd)}
      </p>
      <footer>
        {isLive === null ? missingMark : engineState}
        <i className={joinClasses("tavrek-dot", isRunning ? "is-win is-live" : "is-warn")} />
      </footer>
    </GlassPanel>
  );
}
