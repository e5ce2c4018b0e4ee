/*
 * Paints three wall screens: the account's money, the time with the scanner's last runs, and the
 * global limits for agents. Each reads the latest snapshot, which may not be there yet, and has
 * something to show without it. The account and the limits turn their figures into tiles first and
 * then lay these out in a grid. Both take the account's mode from the same function, so they can't
 * disagree about it.
 */
import { globalAgentRailDefaults } from "#model/agents/effectiveAgentRails";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { accountEquity } from "#model/engine/accountEquity";
import type { AccountSnapshot } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { isPositive } from "#ui/kit/formatters";
import { drawBox } from "../../kit/hud/drawBox";
import { countText, signedUsd } from "../../kit/hud/hudFormatters";
import { finiteOrNull, sessionPnl } from "../../kit/session/sessionFigures";
import type { WallSource } from "../rules/Office";
import { parseTimeMs } from "../rules/parseTimeMs";
import {
  display,
  MODE_COLORS,
  MONITOR_COLORS,
  mono,
  paintEmptyNote,
  paintMonitorHeader,
  paintPill,
  paintText,
  type Screen,
  signColor,
} from "./monitorKit";
import { agoText } from "./monitorTexts";

interface Tile {
  label: string;
  value: string;
  color?: string;
}

const { text, soft, muted, good, bad, warn, cyan } = MONITOR_COLORS;
/**
 * With this baseline a y is where the letters stand, so a small label and a large figure can be
 * spaced by fixed distances.
 */
const baseline = "alphabetic";
const ACCOUNT_MARGIN = 28;
const dateFormat = new Intl.DateTimeFormat("en-US", { weekday: "short", month: "short", day: "numeric" });

export function paintWallAccount(screen: Screen, { latest }: WallSource): void {
  const { w } = screen;
  const top = paintMonitorHeader(screen, "ACCOUNT", "", cyan);
  const mode = accountModeOf(latest?.config);
  paintPill(screen, `${mode.toUpperCase()} ACCOUNT`, w - 16, top / 2 + 2, {
    color: MODE_COLORS[mode],
    size: 0.3 * top,
    align: "right",
  });

  const account = latest?.account ?? null;
  paintText(screen, "BALANCE", ACCOUNT_MARGIN, top + 50, { font: mono(600, 20), color: muted, baseline });
  paintText(screen, signedUsd(accountEquity(account)), ACCOUNT_MARGIN, top + 146, {
    font: display(800, 96),
    color: text,
    baseline,
  });
  const tiles = accountTiles(account);
  // Four tiles on a width of 1080 are 256 wide each and start at 28, 284, 540 and 796.
  const tileWidth = (w - 2 * ACCOUNT_MARGIN) / tiles.length;
  for (const [index, { label, value, color = text }] of tiles.entries()) {
    const x = ACCOUNT_MARGIN + index * tileWidth;
    paintText(screen, label, x, top + 220, { font: mono(600, 18), color: muted, baseline });
    paintText(screen, value, x, top + 266, {
      font: display(800, 40),
      color,
      baseline,
      maxWidth: tileWidth - 12,
    });
  }
  const alert = accountAlert(account);
  // Painted last and measured from the bottom edge, while the tiles are measured from the header.
  if (alert) paintAlert(screen, alert);
}

export function paintWallTime(screen: Screen, { latest }: WallSource): void {
  const { w, h, now } = screen;
  // `now` must be a valid time in milliseconds: both the date format and `toISOString` throw on an
  // invalid date.
  const date = new Date(now);
  const top = paintMonitorHeader(screen, "TIME", dateFormat.format(date), "#818CF8");
  const stats = latest?.scannerStats;
  // `||` also turns 0 and NaN into null, so a time that yields either is passed on as no time and
  // not as one long ago.
  const ago = (time: Maybe<string>) => agoText(parseTimeMs(time) || null, now);
  const scans = stats
    ? `whale scan ${ago(stats.lastWhaleScanAt)} · momentum scan ${ago(stats.lastMomentumScanAt)}`
    : "scanner not reporting";
  const align = "center";
  // The first eight characters are the local time as HH:MM:SS; characters 11 to 18 of the ISO text
  // below are the same in UTC.
  paintText(screen, date.toTimeString().slice(0, 8), w / 2, top + 140, {
    font: mono(800, 150),
    color: text,
    align,
  });
  paintText(screen, `UTC ${date.toISOString().slice(11, 19)}`, w / 2, top + 250, {
    font: mono(600, 30),
    color: soft,
    align,
  });
  paintText(screen, scans, w / 2, h - 50, { font: mono(500, 20), color: muted, align });
}

export function paintWallRails(screen: Screen, { latest }: WallSource): void {
  const { w, h } = screen;
  const top = paintMonitorHeader(screen, "AGENT RAILS · GLOBAL", "", "#F472B6");
  if (!latest?.config) {
    paintEmptyNote(screen, top, "Settings not loaded");
    return;
  }
  // Five rows of two hold ten tiles, and `railTiles` returns nine. A longer list than ten would
  // run off the bottom, so the 5 must grow with it.
  const rowHeight = (h - top - 20) / 5;
  for (const [index, { label, value, color = text }] of railTiles(latest.config).entries()) {
    // Fills row by row: index 5 goes to the right column of the third row.
    const x = 20 + ((index % 2) * (w - 40)) / 2;
    const y = top + 10 + Math.floor(index / 2) * rowHeight;
    paintText(screen, label, x, y + 0.38 * rowHeight, { font: mono(600, 17), color: muted, baseline });
    paintText(screen, value, x, y + 0.85 * rowHeight, { font: display(800, 36), color, baseline });
  }
}

function accountModeOf(config: Maybe<AppConfig>): "live" | "paper" {
  // Without a config the answer is "paper": live is shown only when the settings say so.
  return config && isAccountLive(config) ? "live" : "paper";
}

/** The account is null while the backend is down, here and for the alert. */
function accountTiles(account: AccountSnapshot | null): Tile[] {
  const pnl = sessionPnl(account);
  // Without an equity figure the cash and the open count are withheld as well, so the tiles don't
  // show parts of a balance that is itself unknown.
  const funded = accountEquity(account) === null ? null : account;
  return [
    { label: "SESSION P&L", value: signedUsd(pnl, true), color: signColor(pnl) },
    { label: "TODAY", value: signedUsd(account?.todayPnlUsd, true), color: signColor(account?.todayPnlUsd) },
    { label: "CASH", value: signedUsd(funded?.cashUsd) },
    { label: "OPEN", value: countText(funded?.openCount) },
  ];
}

/**
 * One alert at a time, the first that applies. The order is the ranking: an unreachable backend
 * comes before refused orders, and a passing sync comes last.
 */
function accountAlert(account: AccountSnapshot | null): { message: string; color: string } | null {
  if (!account) return { message: "BACKEND DOWN — nothing here could be read", color: bad };
  if (account.tradingGeoblocked)
    return { message: "POLYMARKET IS REFUSING ORDERS FROM THIS REGION", color: bad };
  if (account.tradingRestriction)
    return { message: account.tradingRestriction.message ?? "Trading is restricted", color: warn };
  if (account.balanceSyncing)
    return { message: "ledgers catching up after a fill — totals may dip briefly", color: warn };
  return null;
}

function paintAlert(screen: Screen, { message, color }: { message: string; color: string }): void {
  const { context, w, h } = screen;
  // Adds an alpha in hex, so the alert's colour has to be a six-digit hex one.
  context.fillStyle = `${color}22`;
  context.strokeStyle = color;
  context.lineWidth = 2;
  // The box reaches from h − 92 to h − 32, which puts the message at h − 62 on its middle line.
  drawBox(context, ACCOUNT_MARGIN, h - 92, w - 2 * ACCOUNT_MARGIN, 60, 12, true);
  paintText(screen, message, w / 2, h - 62, {
    font: display(700, 22),
    color,
    align: "center",
    maxWidth: w - 86,
  });
}

function railTiles(config: AppConfig): Tile[] {
  // Only an explicit false turns the server off; a setting that is absent counts as on. The
  // approval below works the same way.
  const isServerOn = config.mcpEnabled !== false;
  const accountMode = accountModeOf(config);
  // Agents can trade through the server or the autopilot, so "off" needs both to be off. An unset
  // trade mode counts as paper.
  const chosenMode = isServerOn || config.autopilotEnabled ? config.mcpTradeMode || "paper" : "off";
  // On a paper account no agent spends real money.
  const tradeMode = chosenMode === "live" ? accountMode : chosenMode;
  const needsApproval = config.mcpLiveApproval !== false;
  const defaults = globalAgentRailDefaults;
  // Zero, negative and missing amounts all read "none".
  const cap = (usd: Maybe<number>) => (isPositive(usd) ? `$${usd}` : "none");
  return [
    { label: "AGENT SERVER", value: isServerOn ? "ON" : "OFF", color: isServerOn ? good : muted },
    { label: "AGENT TRADING", value: tradeMode.toUpperCase(), color: MODE_COLORS[tradeMode] },
    { label: "ACCOUNT", value: accountMode.toUpperCase(), color: MODE_COLORS[accountMode] },
    {
      label: "LIVE ORDERS NEED YOU",
      value: needsApproval ? "YES" : "NO",
      color: needsApproval ? good : warn,
    },
    { label: "PER ORDER", value: cap(finiteOrNull(config.mcpMaxOrderUsd) ?? defaults.maxOrderUsd) },
    { label: "SPEND / DAY", value: cap(finiteOrNull(config.mcpDailySpendUsd) ?? defaults.dailySpendUsd) },
    { label: "LOSS STOP / DAY", value: cap(config.mcpDailyLossUsd) },
    { label: "MIN EDGE", value: `${finiteOrNull(config.mcpMinEdgeCents) ?? defaults.minEdgeCents}¢` },
    { label: "MAX POSITIONS", value: `${finiteOrNull(config.mcpMaxPositions) ?? defaults.maxOpenPositions}` },
  ];
}
