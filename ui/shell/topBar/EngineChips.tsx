/*
 * Renders one pill per engine and an Agents button that can stop live AI agents. One stored config
 * feeds both: `summarizeTrading` says whether the app is in Paper and how the agents trade, while
 * each engine's own `isOn` picks its tone and title. The button only opens the question held by
 * `useStopAgents`, whose dialog has to be rendered here to appear.
 */
import { Pill, PillButton } from "#ui/kit/Pill";
import { useApp } from "../store/useApp";
import { engineChips } from "./tradingEngines";
import { agentsStatusText, summarizeTrading } from "./tradingSummary";
import { useStopAgents } from "./useStopAgents";

const agentTones = { live: "win", paper: "warn", off: "dim" } as const;

const engineStates = {
  live: { tone: "win", title: "engine live — switch it on its own page" },
  held: {
    tone: "warn",
    title:
      "engine is switched on, but the app is in Paper, so it sends nothing. Go live in Settings → Paper | Live.",
  },
  off: { tone: "dim", title: "engine off — switch it on its own page" },
} as const;

/** Each engine by itself, where the window is wide enough. */
export function EngineChips() {
  const stopAgents = useStopAgents();
  const config = useApp(({ config }) => config);
  const { isPaper, agents } = summarizeTrading(config);
  const stateWhenOn = isPaper ? "held" : "live";
  return (
    <div className="tavrek-engine-chips">
      {engineChips.map(({ key, label, isOn }) => {
        // With crypto switched on, the pill is "held" in Paper and "live" otherwise; without a
        // config every pill reads "off".
        const { tone, title } = engineStates[config && isOn(config) ? stateWhenOn : "off"];
        return (
          <Pill key={key} tone={tone} title={`${label} ${title}`}>
            {label}
          </Pill>
        );
      })}
      <PillButton
        tone={agentTones[agents]}
        title={agentsStatusText(config)}
        disabled={agents !== "live"}
        onClick={stopAgents.ask}
      >
        Agents
      </PillButton>
      {stopAgents.dialog}
    </div>
  );
}
