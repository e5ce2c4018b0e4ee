/*
 * Draws the wallet card with the account's mode, its amounts and the state of the engine. The
 * amounts come from the current account, the mode and the trading switch from the config, and the
 * dot from the backend's status, so the footer's text and its dot can change independently.
 */
import { Wallet } from "lucide-react";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatUsd } from "#ui/kit/formatters";
import { Pill } from "#ui/kit/Pill";
import { useApp } from "../store/useApp";
import { useCurrentAccount } from "../store/useCurrentAccount";

/**
 * The key doubles as the pill's text, so renaming one changes what the user reads.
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

export function WalletCard() {
  const account = useCurrentAccount();
  const isEngineOn = useApp(({ config }) => config?.enableTrading);
  // Only "running" lights the dot as a win; any other status, "crashed" or "stopped" for example,
  // gives the warning.
  const isRunning = useApp(({ backend }) => backend.status === "running");
  const mode = useApp(({ config }) => (config?.accountMode === "live" ? "live" : "paper"));
  return (
    <GlassPanel preset="card" live={false} className="tavrek-card tavrek-wallet" data-tour="wallet">
      <header>
        <Wallet className="tavrek-icon" aria-hidden />
        Wallet
        <Pill tone={modes[mode].pill} caps data-testid="account-mode-pill" title={modes[mode].title}>
          {mode}
        </Pill>
      </header>
      <div className="tavrek-num tavrek-wallet-total">{formatUsd(account?.totalUsd)}</div>
      <p>
        cash {formatUsd(account?.cashUsd)} · port {formatUsd(account?.portfolioUsd)}
      </p>
      <footer>
        {isEngineOn ? modes[mode].engine : "PAUSED"}
        <i className={joinClasses("tavrek-dot", isRunning ? "is-win is-live" : "is-warn")} />
      </footer>
    </GlassPanel>
  );
}
