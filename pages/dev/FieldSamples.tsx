import { type ReactNode, useEffect, useState } from "react";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { InlineNumberInput } from "#ui/kit/fields/InlineNumberInput";
import { NumberField } from "#ui/kit/fields/NumberField";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { RuleConditionsEditor } from "#ui/kit/rules/RuleConditionsEditor";
import { Sample } from "./Sample";

const ruleFields = [
  { key: "confidence", label: "Confidence (0–100)", dflt: 60 },
  { key: "edge", label: "Edge (points)", dflt: 5 },
];

export function FieldSamples() {
  const [confidence, setConfidence] = useState(55);
  const [capUsd, setCapUsd] = useState(50);
  const [isOn, setIsOn] = useState(true);
  return (
    <>
      <Sample title="Fields">
        <div className="kit-fields">
          <Knob name="Suffix, 1 to 100">
            <NumberField value={confidence} onChange={setConfidence} min={1} max={100} suffix="%" />
          </Knob>
          <Knob name="Prefix">
            <NumberField value={capUsd} onChange={setCapUsd} prefix="$" />
          </Knob>
          <Knob name="Disabled">
            <NumberField value={40} onChange={setCapUsd} disabled suffix="¢" />
          </Knob>
          <Knob name="In a row">
            <InlineNumberInput value={capUsd} onCommit={setCapUsd} />
          </Knob>
          <Knob name="Error">
            <input className="tavrek-input is-error" defaultValue="150" />
          </Knob>
          <Knob name="Empty">
            <input className="tavrek-input" placeholder="Profile name" />
          </Knob>
        </div>
      </Sample>
      <Sample title="Switches">
        <Card>
          <ToggleRow
            checked={isOn}
            onChange={setIsOn}
            label="Trade whale signals"
            description="Follow $2.5k+ taker orders into the same side."
          />
          <ToggleRow checked={!isOn} onChange={(on) => setIsOn(!on)} label="Restrict to a weekly window" />
          <ToggleRow
            checked={false}
            onChange={setIsOn}
            label="Unlimited daily new positions"
            description="Off = enforce the daily cap above."
            disabled
          />
        </Card>
        <div className="kit-row">
          <PlainSwitch checked={isOn} onChange={setIsOn} label="Plain" />
          <PlainSwitch checked={!isOn} onChange={(on) => setIsOn(!on)} label="Plain, the opposite" />
          <PlainSwitch checked onChange={setIsOn} label="Plain, disabled" disabled />
        </div>
      </Sample>
      <Sample title="Rules (the stored ones)">
        <StoredRules />
      </Sample>
    </>
  );
}

function Knob({ name, children }: { name: string; children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: its child is the control
    <label className="tavrek-knob">
      <span className="tavrek-knob-name">{name}</span>
      {children}
    </label>
  );
}

function StoredRules() {
  const [config, setConfig] = useState<AppConfig>(defaultConfig);
  useEffect(() => {
    tavrek.config.get().then(setConfig);
    return tavrek.state.onChange((state) => setConfig(state.config));
  }, []);
  return (
    <RuleConditionsEditor
      config={config}
      fields={ruleFields}
      useRulesKey="useRules"
      rulesKey="rules"
      label="Use custom entry rules"
      description="Every condition must pass (AND)."
      tip="Entry cost is what you actually pay per contract."
    />
  );
}
