/*
 * Puts the switch of the Perps market maker on the page, with a chip that tells how its live
 * prices arrive. The shared EngineSwitch gets the texts, the stored flag and the status reading,
 * and a switch is written to the config as perpsEnabled. The chip takes the feed from the current
 * status alone, so it falls back to idle when that status is lost, instead of showing an old
 * connection as live.
 */
import { Radio } from "lucide-react";
import { engineReports } from "#model/engine/engineState";
import type { PerpsFeed, PerpsStatus } from "#model/engine/perps";
import { joinClasses } from "#ui/glass/joinClasses";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { formatNumber, isMissing } from "#ui/kit/formatters";
import { useConfig } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { EngineSwitch, type EngineSwitchTexts } from "../widgets/EngineSwitch";
import { Stakes } from "../widgets/Stakes";

export interface PerpsEngineSwitchProps {
  status: EngineData<PerpsStatus | null>;
  isBusy: boolean;
}

const texts: EngineSwitchTexts = {
  label: "Enable Perps market maker",
  live: { title: "LIVE — resting real quotes on Polymarket Perps." },
  notConnected: { title: "Enabled — link your Perps account to start." },
  off: { title: "Off — preview only. The cards show what it would quote." },
  enableQuestion: {
    title: "Enable the Perps market maker?",
    body: "It will rest REAL post-only orders on Polymarket Perps using your Perps pUSD balance, and fills open leveraged positions. It runs independently of every other engine. Positions are never closed automatically — use Flatten.",
    note: <Stakes engine="perps" />,
    confirmLabel: "Enable",
    danger: true,
  },
};

export function PerpsEngineSwitch({ status, isBusy }: PerpsEngineSwitchProps) {
  const { perpsEnabled, perpsRealtime } = useConfig();
  const change = useConfigChange();
  return (
    <EngineSwitch
      texts={texts}
      isEnabled={perpsEnabled}
      reading={status}
      readReport={engineReports.perps}
      isBusy={isBusy}
      onSwitch={(isOn) => change({ perpsEnabled: isOn })}
    >
      <PerpsFeedChip feed={status.current?.feed} isRealtime={perpsRealtime} />
    </EngineSwitch>
  );
}

/**
 * With live prices off in the settings the feed isn't looked at, so even one that is still
 * connected reads as off.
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
 * The order of the cases matters. A connected feed is live even with 0 markets; an unconnected one
 * without markets is idle, which is normal and gets no warning colour. Only markets without a
 * connection count as reconnecting.
 */
function describeFeed(feed?: PerpsFeed | null): { text: string; tooltip?: string; tone?: string } {
  // A feed that is null or undefined counts as 0 markets and so ends as idle.
  const count = feed?.subscribed.length ?? 0;
  if (feed?.connected) {
    const agoSec = feed.lastMessageAgoSec;
    // 0.4 seconds reads "<1s" and 2.6 reads "3s". A missing age leaves the whole part out.
    const age = isMissing(agoSec) ? "" : ` · ${agoSec < 1 ? "<1" : Math.round(agoSec)}s`;
    return {
      text: `live · ${count} mkt${age}`,
      tooltip: `WebSocket connected · ${count} market(s) · ${formatNumber(feed.messages)} updates`,
      tone: "is-connected",
    };
  }
  if (count === 0) return { text: "live prices idle", tooltip: "Connects when the engine quotes a market" };
  return {
    text: "live prices reconnecting",
    tooltip: "Reconnecting — quoting falls back to REST",
    tone: "tavrek-warn",
  };
}
