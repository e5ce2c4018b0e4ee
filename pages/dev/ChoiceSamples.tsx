/*
 * Shows the widgets for picking one of several values, and below them the small marks for risk,
 * data source and price. Each picker is controlled: it gets its value from a state here and hands
 * the new one back to the setter, and no two pickers share a state. The marks hold no state; they
 * are drawn from fixed lists and from the data source tables of the kit.
 */
import { useState } from "react";
import type { RiskLevel } from "#model/engine/terminalMarkets";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { type Choice, Choices } from "#ui/kit/fields/Choices";
import { dataSourceColors, dataSources } from "#ui/kit/market/dataSources";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { RiskLevelChip } from "#ui/kit/market/RiskLevelChip";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { chartRanges } from "../trading/market/chartRanges";
import { Sample } from "./Sample";

/**
 * The value is what the state holds, the label only what is read; the start state "simple" has to
 * be one of these values.
 */
const modes = [
  { value: "simple", label: "Simple" },
  { value: "advanced", label: "Advanced" },
];
/**
 * The last answer has no tone, which shows a plain choice beside the win and loss ones.
 */
const answers: Choice<string>[] = [
  { id: "buy", label: "Buy YES", tone: "win" },
  { id: "sell", label: "Sell YES", tone: "loss" },
  { id: "limit", label: "Limit" },
];
/**
 * The name serves as key, label and state at once, so two tabs must not have the same one.
 */
const tabs = ["Positions", "Standing", "Paper"];
/**
 * Typed as RiskLevel, so a misspelt level is a type error. A level newly added to the type isn't
 * reported as missing here, though, and needs its own entry.
 */
const riskLevels: RiskLevel[] = ["ok", "watch", "risk", "unknown"];

/**
 * The source keys come out of Object.entries as plain strings, hence the cast before they look up
 * a color. PriceBar is drawn with 61.5 and once more without a value, to show both looks.
 */
export function ChoiceSamples() {
  const [mode, setMode] = useState("simple");
  // A plain string, so the compiler doesn't check that "1d" is among the ids of chartRanges.
  const [range, setRange] = useState<string>("1d");
  const [answer, setAnswer] = useState("buy");
  // Compared with the names in the tab list: exactly the tab whose name equals it is active, so a
  // renamed first tab needs the new name here too.
  const [tab, setTab] = useState("Positions");
  return (
    <>
      <Sample title="Choices">
        <div className="kit-row">
          <SegmentedControl value={mode} onChange={setMode} options={modes} />
          <SegmentedControl
            size="xs"
            value={range}
            onChange={setRange}
            options={chartRanges.map(({ id, label }) => ({ value: id, label }))}
          />
        </div>
        <Choices choices={answers} chosen={answer} onChoose={setAnswer} isSmall />
        <TabStrip>
          {tabs.map((name) => (
            <TabButton key={name} active={name === tab} onClick={() => setTab(name)}>
              {name}
            </TabButton>
          ))}
        </TabStrip>
      </Sample>
      <Sample title="Marks">
        <div className="kit-row">
          {riskLevels.map((level) => (
            <RiskLevelChip key={level} level={level} />
          ))}
          <RiskLevelChip level="unknown">n/a</RiskLevelChip>
        </div>
        <div className="tavrek-sources">
          {Object.entries(dataSources).map(([source, label]) => (
            <span key={source}>
              <i className={`tavrek-dot ${dataSourceColors[source as keyof typeof dataSources]}`} />
              {label}
            </span>
          ))}
        </div>
        <PriceBar v={61.5} />
        <PriceBar />
      </Sample>
    </>
  );
}
