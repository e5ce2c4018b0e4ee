import { joinClasses } from "#ui/glass/joinClasses";
import { useApp } from "../store/useApp";
import { engineChips } from "./tradingEngines";
import { agentsStatusText, summarizeTrading } from "./tradingSummary";
import type { StopAgents } from "./useStopAgents";

const agentTones = { live: "is-win", paper: "is-warn", off: "is-dim" };

const engineStates = {
  live: { tone: "is-win", title: "engine live — switch it on its own page" },
  held: {
    tone: "is-warn",
    title:
      "engine is switched on, but the app is in Paper, so it sends nothing. Go live in Settings → Paper | Live.",
  },
  off: { tone: "is-dim", title: "engine off — switch it on its own page" },
};

/** Each engine by itself, where the window is wide enough. */
export function EngineChips({ stopAgents }: { stopAgents: StopAgents }) {
  const config = useApp(({ config }) => config);
  const { isPaper, agents } = summarizeTrading(config);
  const stateWhenOn = isPaper ? "held" : "live";
  return (
    <div className="tavrek-engine-chips">
      {engineChips.map(({ key, label, isOn }) => {
        const { tone, title } = engineStates[config && isOn(config) ? stateWhenOn : "off"];
        return (
          <span key={key} className={joinClasses("tavrek-pill", tone)} title={`${label} ${title}`}>
            {label}
          </span>
        );
      })}
      <button
        type="button"
        className={joinClasses("tavrek-pill", agentTones[agents])}
        title={agentsStatusText(config)}
        disabled={agents !== "live"}
        onClick={stopAgents.ask}
      >
        Agents
      </button>
    </div>
  );
}
