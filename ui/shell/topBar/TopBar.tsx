import type { UiMode } from "#model/state/appState";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import type { PageId } from "../pages/pageIds";
import { BossFightButton } from "../play/BossFightButton";
import { useApp } from "../store/useApp";
import { useUiMode } from "../store/useUiMode";
import { AccountFigures } from "./AccountFigures";
import { AccountWarnings } from "./AccountWarnings";
import { EngineChips } from "./EngineChips";
import { Headline } from "./Headline";
import { ModePill } from "./ModePill";
import { StartEngineButton } from "./StartEngineButton";
import { agentsStatusText, summarizeTrading } from "./tradingSummary";
import { useStopAgents } from "./useStopAgents";
import "./topBar.css";

const uiModes: SegmentOption<UiMode>[] = [
  { value: "simple", label: "Simple", title: "Just Home, Strategies, Positions, Wallet and Settings" },
  { value: "advanced", label: "Advanced", title: "Every page and engine the app has" },
];

/** Says above every page what can spend real money right now, and how to stop it. */
export function TopBar({ onNav }: { onNav?: (page: PageId) => void }) {
  const config = useApp(({ config }) => config);
  const uiMode = useUiMode();
  const stopAgents = useStopAgents();
  const trading = summarizeTrading(config);
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-topbar tavrek-chrome">
      <SegmentedControl
        value={uiMode}
        options={uiModes}
        onChange={(mode) => void tavrek.state.setUiMode(mode)}
      />
      <Headline trading={trading} />
      <StartEngineButton />
      {trading.agents === "live" && (
        <GlassButton
          variant="danger"
          isSmall
          title={agentsStatusText(config)}
          disabled={stopAgents.isStopping}
          onClick={stopAgents.ask}
        >
          Stop agents
        </GlassButton>
      )}
      <AccountWarnings />
      <EngineChips stopAgents={stopAgents} />
      <div className="tavrek-yield">
        <BossFightButton />
      </div>
      <ModePill onNav={onNav} />
      <AccountFigures />
      {stopAgents.dialog}
    </GlassPanel>
  );
}
