/*
 * Renders the cockpit's activity: open positions, the log stream and the latest trading signals.
 * Positions, logs and signals come from the app's store hooks, while the parent supplies the
 * crypto records, interval and book gap. Each panel cuts its list to a fixed maximum before
 * rendering and shows a line of text when the list is empty.
 */
import { memo } from "react";
import type { CryptoPositionRecord } from "#model/engine/crypto";
import type { SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { asText } from "#model/values/asText";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatContracts, missingMark } from "#ui/kit/formatters";
import { useApp } from "#ui/shell/store/useApp";
import { useLogs } from "#ui/shell/store/useLogs";
import { formatConfidence, formatLogTime, formatWholeCents } from "../hudFormats";
import { type HudOpenRow, listOpenRows } from "../hudTrades";
import { HudPanel, SignedUsd } from "./HudPanel";

const MAX_OPEN_ROWS = 7;
const MAX_LOG_LINES = 22;
const MAX_TRACED_SIGNALS = 5;

const positionColumns = ["MKT", "SIDE", "ENTRY", "SZ", "P&L"];
/**
 * Levels without an entry give undefined, so those lines carry no class of their own.
 */
const levelClasses: Record<string, string> = { WARN: "is-warn", ERROR: "is-error", CRITICAL: "is-error" };

export function PositionsPanel({ open, interval }: { open: CryptoPositionRecord[]; interval: string }) {
  const positions = useApp(({ positions }) => positions);
  const all = listOpenRows(open, positions, interval);
  const rows = all.slice(0, MAX_OPEN_ROWS);
  // The tag tells when rows are cut: 9 rows show as 7 OF 9, while 4 rows show as plain 4.
  const count = rows.length < all.length ? `${rows.length} OF ${all.length}` : all.length;
  return (
    <HudPanel label="OPEN POSITIONS" tag={count} className="tavrek-hud-positions">
      <table>
        <thead>
          <tr>
            {positionColumns.map((column) => (
              <th key={column}>{column}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => (
            <PositionRow key={row.key} row={row} />
          ))}
          {rows.length === 0 && (
            <tr>
              <td colSpan={positionColumns.length}>
                <p className="tavrek-hud-empty">no open positions</p>
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </HudPanel>
  );
}

function PositionRow({ row: { label, side, entry, size, pnl } }: { row: HudOpenRow }) {
  // Up/down and yes/no positions share one column, so both up and yes take the good colour and any
  // other side the bad one. The colour tells direction, not profit.
  const isLong = side === "up" || side === "yes";
  // An empty side stays empty in upper case, and || then puts the missing mark in the cell.
  return (
    <tr>
      <td>{label}</td>
      <td>
        <span className={joinClasses("tavrek-hud-side", isLong ? "tavrek-hud-good" : "tavrek-hud-bad")}>
          {side.toUpperCase() || missingMark}
        </span>
      </td>
      <td>{formatWholeCents(entry)}</td>
      <td>{formatContracts(size)}</td>
      <td>
        <SignedUsd usd={pnl} />
      </td>
    </tr>
  );
}

/**
 * With memo and no props, a re-render of the parent doesn't rebuild the log; a change from useLogs
 * does.
 */
export const LogPanel = memo(function LogPanel() {
  // The negative start takes the 22 lines at the end of the list and keeps their order; a shorter
  // list comes back whole.
  const lines = useLogs().slice(-MAX_LOG_LINES);
  return (
    <HudPanel label="TRADE LOG — LIVE STREAM" tag="logs:append" className="tavrek-hud-stream">
      {lines.length === 0 ? (
        <p className="tavrek-hud-empty">awaiting backend log stream…</p>
      ) : (
        <ol className="tavrek-hud-log">
          {lines.map(({ ts, level, source, msg }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: log lines have no id, and these hold no state.
            <li key={index} className={levelClasses[level]} title={msg}>
              <time>{formatLogTime(ts)}</time> <span data-source={source}>[{source}]</span> {msg}
            </li>
          ))}
        </ol>
      )}
    </HudPanel>
  );
});

export const TracePanel = memo(function TracePanel({ bookGapCents }: { bookGapCents: number | null }) {
  // Slicing stays outside the selector, which thus returns the stored list itself and not a new
  // array at each call. The five signals come from the front of the list.
  const signals = useApp(({ signals }) => signals).slice(0, MAX_TRACED_SIGNALS);
  return (
    <HudPanel label="DECISION TRACE" tag="signal → gate → exec">
      {signals.length === 0 ? (
        <p className="tavrek-hud-empty">no signals yet — scanners warming up</p>
      ) : (
        <ol className="tavrek-hud-trace">
          {signals.map((signal) => (
            <TraceChip key={signalKey(signal)} signal={signal} />
          ))}
        </ol>
      )}
      <p className="tavrek-hud-edge">
        <span className="tavrek-hud-accent">REAL-BOOK EDGE</span> <b>{formatWholeCents(bookGapCents)}</b>{" "}
        <span>CLOB ask vs Gamma — the lag is the edge</span>
      </p>
    </HudPanel>
  );
});

/**
 * The chip's name is the first non-empty one of ticker, category and source, cut to ten
 * characters, so a signal without a ticker still has a heading.
 */
function TraceChip({ signal: { ticker, category, source, confidence, traded } }: { signal: SignalRecord }) {
  const arrow = <span className="tavrek-hud-dim"> ▸ </span>;
  return (
    <li>
      <span className="tavrek-hud-accent">{asText(ticker || category || source).slice(0, 10)}</span>
      {arrow}
      <span>{asText(source)}</span>
      {arrow}
      <span>conf {formatConfidence(confidence)}</span>
      {arrow}
      <span className={traded ? "tavrek-hud-good" : "tavrek-hud-dim"}>{traded ? "placed" : "skip"}</span>
    </li>
  );
}
