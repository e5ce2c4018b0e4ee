/*
 * Renders the cockpit's summary: session profit, the confidence gauge, recent settled fills and
 * feed health. Account, signals and scanner figures come from hooks, and market records come in as
 * props. The two canvases are placed here but not drawn: their refs belong to the parent, and the
 * gauge also hands its value out through a ref for the canvas.
 */
import { type Ref, type RefObject, useEffect } from "react";
import type { Crypto15mSnapshot, CryptoPositionRecord, CryptoSeries } from "#model/engine/crypto";
import { sessionPnlUsd } from "#model/engine/sessionPnlUsd";
import { todayPnl } from "#model/engine/todayPnl";
import { formatUsdSigned, isMissing, missingMark } from "#ui/kit/formatters";
import { useIsPractice } from "#ui/shell/practice/PracticeNote";
import { isAnswering } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { useCurrentScannerStats } from "#ui/shell/store/useCurrentScannerStats";
import { readGauge } from "../hudFigures";
import { formatProbability, formatWholeCents, formatWinRate } from "../hudFormats";
import { type HudFill, listFills, MAX_FILLS } from "../hudTrades";
import { HudPanel, SignedUsd } from "./HudPanel";

/** Counted from the end of the fills, so that the newest is the rightmost cell. */
const fillSlots = Array.from({ length: MAX_FILLS }, (_, index) => index - MAX_FILLS);

/**
 * The main figure prefers sessionPnlUsd and falls back to the realized sum if that gives null or
 * undefined; a session result of 0 is kept, since ?? doesn't treat it as missing.
 */
export function SessionPanel({ canvasRef }: { canvasRef: Ref<HTMLCanvasElement> }) {
  const account = useCurrentAccount();
  return (
    <HudPanel label="SESSION P&L" tag="WALLET Δ">
      <div>
        <p className="tavrek-hud-hero">
          <SignedUsd usd={sessionPnlUsd(account) ?? account?.realizedPnlUsd} />
        </p>
        <p>REALIZED + MARK-TO-MARKET</p>
      </div>
      <canvas
        ref={canvasRef}
        className="tavrek-hud-sparkline"
        role="img"
        aria-label="Account value over the last 24 hours"
      />
      <dl className="tavrek-hud-chips">
        <div>
          <dt>TODAY</dt>
          <dd>
            <SignedUsd usd={todayPnl(account)} />
          </dd>
        </div>
        <div>
          <dt>ALL-TIME</dt>
          <dd>
            <SignedUsd usd={account?.alltimePnlUsd} />
          </dd>
        </div>
        <div>
          <dt>WIN RATE</dt>
          <dd>{formatWinRate(account)}</dd>
        </div>
      </dl>
    </HudPanel>
  );
}

interface GaugePanelProps {
  assets: CryptoSeries[];
  interval: string;
  canvasRef: Ref<HTMLCanvasElement>;
  /** Receives the value for the canvas. */
  valueRef: RefObject<number | null>;
}

export function GaugePanel({ assets, interval, canvasRef, valueRef }: GaugePanelProps) {
  // While the app isn't answering, the selector yields undefined, so a signal kept from before
  // can't set the gauge.
  const newestSignal = useApp((app) => (isAnswering(app) ? app.signals[0] : undefined));
  const { val, title, tag, sub } = readGauge(assets, newestSignal);
  // The value is written after the commit, not while rendering, so the ref agrees with the text on
  // the page. Writing a ref triggers no render, so the code that draws must read valueRef.current
  // itself.
  useEffect(() => {
    valueRef.current = val;
  }, [valueRef, val]);
  return (
    <HudPanel label={title} tag={tag} className="tavrek-hud-confidence">
      <div className="tavrek-hud-gauge">
        <canvas ref={canvasRef} role="img" aria-label="Confidence gauge" />
        <b>{formatProbability(val)}</b>
        <span className="tavrek-hud-accent">{sub}</span>
      </div>
      <p className="tavrek-hud-note">
        Live {interval} model when a window is open;
        <br />
        else the strongest scanner signal.
      </p>
    </HudPanel>
  );
}

export function FillsPanel({ recent, interval }: { recent: CryptoPositionRecord[]; interval: string }) {
  const positions = useApp(({ positions }) => positions);
  const fills = listFills(recent, positions, interval);
  // Slots run from -MAX_FILLS to -1. With three fills, at(-3) to at(-1) find them and the slots
  // before give undefined, so empty cells stand on the left and the strip keeps its length.
  return (
    <HudPanel label="LAST 10 FILLS" tag="SETTLED">
      <div className="tavrek-hud-fills">
        {fillSlots.map((slot) => (
          <FillCell key={slot} fill={fills.at(slot)} />
        ))}
      </div>
    </HudPanel>
  );
}

function FillCell({ fill }: { fill?: HudFill }) {
  if (!fill) return <span role="img" title="no fill yet" />;
  // Won or lost comes from the fill's own w and not from the sign of pnl, so a fill without a
  // known pnl still gets its class and reads n/a.
  const { label, side, entry, pnl, w: isWon, isPaper } = fill;
  const amount = isMissing(pnl) ? "n/a" : formatUsdSigned(pnl);
  const result = isPaper ? `${amount} (paper)` : amount;
  return (
    <span
      role="img"
      className={isWon ? "is-won" : "is-lost"}
      title={`${label} ${side} · entry ${formatWholeCents(entry)} · ${result} · ${isWon ? "WON" : "LOST"}`}
    />
  );
}

export function FeedHealthPanel({ markets }: { markets: Crypto15mSnapshot | null }) {
  const isPractice = useIsPractice();
  const scanners = useCurrentScannerStats();
  const account = useCurrentAccount();
  // Each entry is evidence judged by truthiness alone: a flag, a scan time or the account object.
  // With markets null, the four market feeds have none and show the mark. The rtds entry accepts
  // either its own source name or spotOk, so it can be live while coinbase.ws is not.
  const feeds = {
    "coinbase.ws": markets?.spotOk,
    "rtds.chainlink": markets?.spotSource === "rtds" || markets?.spotOk,
    "clob.ws": markets?.assets.some(({ priceSource }) => priceSource === "ws"),
    "gamma.rest": markets?.assets.some(({ hasMarket }) => hasMarket),
    "whale.scan": scanners?.lastWhaleScanAt,
    momentum: scanners?.lastMomentumScanAt,
    "account.snap": account,
  };
  return (
    <HudPanel
      label="FEED HEALTH"
      tag={isPractice ? "SIMULATED SOURCES" : "SOURCES"}
      className="tavrek-hud-health"
    >
      <ul className="tavrek-hud-feeds">
        {Object.entries(feeds).map(([name, evidence]) => (
          <li key={name} className={evidence ? "is-live" : undefined}>
            {name}
            <i />
            <span>{evidence ? "LIVE" : missingMark}</span>
          </li>
        ))}
      </ul>
    </HudPanel>
  );
}
