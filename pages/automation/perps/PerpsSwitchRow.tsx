/*
 * Draws the row that switches the market maker on and off, together with its mode and the state of
 * its price feed. The switch position comes from the config, whereas the mode and its description
 * combine the config with the status held in `perpsStatusCache`. Flipping the switch writes the
 * config and then starts a poll, so the row can pick up the engine's answer to the change.
 */
import { Radio } from "lucide-react";
import type { PerpsFeed, PerpsStatus } from "#model/engine/perps";
import { joinClasses } from "#ui/glass/joinClasses";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import type { Confirm, ConfirmQuestion } from "#ui/kit/dialogs/useConfirm";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { formatNumber, isMissing } from "#ui/kit/formatters";
import { useApp } from "#ui/shell/store/useApp";
import { useStore } from "#ui/state/store";
import { CryptoModePill, type EngineMode } from "../widgets/CryptoModePill";
import { EngineSwitchRow } from "../widgets/EngineSwitchRow";
import { perpsStatusCache, pollPerps, selectIsLinked } from "./perpsPolling";

const LABEL = "Enable Perps market maker";

const enableQuestion: ConfirmQuestion = {
  title: "Enable the Perps market maker?",
  body: "It will rest REAL post-only orders on Polymarket Perps using your Perps pUSD balance, and fills open leveraged positions. It runs independently of every other engine. Positions are never closed automatically — use Flatten.",
  confirmLabel: "Enable",
  danger: true,
};

/**
 * The row looks its state up by mode without a fallback, so each mode that `describeEngine` can
 * return needs an entry here.
 */
const rowStates = { LIVE: "live", WAITING: "waiting", OFF: "off" } as const;

export function PerpsSwitchRow({ disabled, confirm }: { disabled: boolean; confirm: Confirm }) {
  // A config that hasn't loaded counts as switched off, but the line below treats it as having
  // live prices on: there, only an explicit false turns them off.
  const isEnabled = useApp(({ config }) => config?.perpsEnabled === true);
  const isRealtime = useApp(({ config }) => config?.perpsRealtime !== false);
  const status = useStore(perpsStatusCache);
  const change = useConfigChange();
  const [mode, description] = describeEngine(isEnabled, status);

  // The order matters: a declined question returns before anything is written, and the poll starts
  // once the change has gone through. Switching off asks nothing. The poll isn't awaited, so the
  // handler ends without waiting for the engine.
  const setEnabled = async (perpsEnabled: boolean) => {
    if (perpsEnabled && !(await confirm(enableQuestion))) return;
    await change({ perpsEnabled });
    void pollPerps();
  };

  return (
    <EngineSwitchRow state={rowStates[mode]} title={LABEL} description={description}>
      <PerpsFeedChip feed={status?.feed} isRealtime={isRealtime} />
      <CryptoModePill mode={mode} />
      <PlainSwitch label={LABEL} checked={isEnabled} disabled={disabled} onChange={setEnabled} />
    </EngineSwitchRow>
  );
}

/** The engine's own word outranks the switch: while it reports live quotes, it never looks off. */
function describeEngine(isEnabled: boolean, status: PerpsStatus | null): [EngineMode, description: string] {
  if (status?.trading) {
    return isEnabled
      ? ["LIVE", "LIVE — resting real quotes on Polymarket Perps."]
      : ["LIVE", "Switched off — the engine has not confirmed yet that its quotes are gone."];
  }
  if (!isEnabled) return ["OFF", "Off — preview only. The cards show what it would quote."];
  // This has to come before the link check, so that a status not yet received isn't reported as an
  // unlinked account.
  if (!status) return ["WAITING", "Enabled — waiting for the engine to report."];
  return selectIsLinked(status)
    ? ["WAITING", "Enabled — paused (see below)."]
    : ["WAITING", "Enabled — link your Perps account to start."];
}

/**
 * With live prices turned off the feed isn't consulted, so even a connected one shows neither
 * tooltip nor tone.
 */
function PerpsFeedChip({ feed, isRealtime }: { feed?: PerpsFeed | null; isRealtime: boolean }) {
  const { text, tooltip, tone } = isRealtime ? describeFeed(feed) : { text: "live prices off" };
  return (
    <span className={joinClasses("perps-feed", tone)} title={tooltip}>
      <Radio className="tavrek-icon tavrek-icon-sm" aria-hidden />
      {text}
    </span>
  );
}

/**
 * A connected feed with 3 subscriptions and a last message 12.6 seconds ago reads "live · 3 mkt ·
 * 13s"; 0.4 seconds reads "<1s", and an unknown age is left out.
 */
function describeFeed(feed?: PerpsFeed | null): { text: string; tooltip?: string; tone?: string } {
  const count = feed?.subscribed.length ?? 0;
  if (feed?.connected) {
    const agoSec = feed.lastMessageAgoSec;
    const age = isMissing(agoSec) ? "" : ` · ${agoSec < 1 ? "<1" : Math.round(agoSec)}s`;
    return {
      text: `live · ${count} mkt${age}`,
      tooltip: `WebSocket connected · ${count} market(s) · ${formatNumber(feed.messages)} updates`,
      tone: "is-connected",
    };
  }
  // Reached when the feed isn't connected. Without subscriptions there is nothing to reconnect to,
  // so that case, and a missing feed, reads as idle and not as a fault.
  if (count === 0) return { text: "live prices idle", tooltip: "Connects when the engine quotes a market" };
  return {
    text: "live prices reconnecting",
    tooltip: "Reconnecting — quoting falls back to REST",
    tone: "tavrek-warn",
  };
}
