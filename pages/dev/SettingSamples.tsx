/*
 * Renders a settings grid and a rule editor from declarative lists, on the config the app has
 * stored. The config starts from the defaults, is replaced by the stored one when the bridge
 * answers, and then follows each state change the bridge reports. The lists are constants of the
 * module; their conditions are functions that get the config, so what is visible or disabled
 * changes with it. Neither widget gets a change handler here: an edit shows up once it comes back
 * as a new state.
 */
import { useEffect, useState } from "react";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { RuleConditionsEditor } from "#ui/kit/rules/RuleConditionsEditor";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { Sample } from "./Sample";

/**
 * The id is the label in lower case: "Mon" gives { id: "mon", label: "Mon" }. Changing the wording
 * of a label therefore changes the id as well.
 */
const toOptions = (...labels: string[]) => labels.map((label) => ({ id: label.toLowerCase(), label }));
/**
 * This and the two helpers around it must stand above the settings, which use them while the
 * module loads.
 */
const isByContracts = (config: AppConfig) => config.sizingMode === "contracts";
/**
 * Greys out start, end and days while no weekly window applies. They stay visible, unlike the
 * settings that go by the sizing mode.
 */
const isAlwaysOpen = (config: AppConfig) => !config.tradingHoursEnabled;

/**
 * Each entry names a config key, the control to draw and its limits. Where storedAs is given, the
 * stored form differs from the one typed in, so a hint such as "0 = off" speaks of what the user
 * enters and not of the config value.
 */
const settings: Setting[] = [
  {
    key: "sizingMode",
    label: "Sizing mode",
    control: "choices",
    options: wordOptions("sizingMode", {
      percent: { label: "% of balance" },
      contracts: { label: "Fixed contracts" },
    }),
  },
  {
    key: "minContracts",
    label: "Min contracts",
    control: "number",
    min: 1,
    isWhole: true,
    visibleWhen: isByContracts,
  },
  {
    key: "minSizeFraction",
    label: "Min size",
    hint: "% of balance on weak signals",
    control: "number",
    storedAs: "fraction",
    min: 0.1,
    max: 100,
    step: 0.5,
    suffix: "%",
    // The exact opposite of the condition on the min contracts, so one of the two is shown and
    // never both.
    visibleWhen: (config) => !isByContracts(config),
  },
  {
    key: "stopLossOnDay",
    label: "Max daily loss",
    hint: "0 = off",
    control: "number",
    storedAs: "negative",
    step: 5,
    prefix: "$",
  },
  {
    key: "orderExpirationSec",
    label: "Order expiration",
    hint: "0 = never",
    control: "number",
    storedAs: "nullForNone",
    step: 10,
    suffix: "s",
  },
  {
    key: "perpsCrossMargin",
    label: "Margin mode",
    control: "select",
    options: [
      { id: false, label: "Isolated" },
      { id: true, label: "Cross" },
    ],
  },
  {
    key: "allowedWhaleCategories",
    label: "Whale signals",
    control: "chips",
    anyLabel: "Any",
    options: toOptions("Sports", "Politics", "Crypto"),
  },
  {
    key: "tradingHoursEnabled",
    label: "Restrict trading to a weekly window",
    hint: "Asks before it is switched off.",
    control: "toggle",
    confirm: { when: false, title: "Trade at all hours?", confirmLabel: "Trade at all hours", danger: true },
  },
  { key: "tradingHoursStart", label: "Start (HH:MM)", control: "time", disabledWhen: isAlwaysOpen },
  { key: "tradingHoursEnd", label: "End (HH:MM)", control: "time", disabledWhen: isAlwaysOpen },
  {
    key: "tradingDays",
    label: "Active days",
    control: "chips",
    isSorted: true,
    options: toOptions("Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"),
    disabledWhen: isAlwaysOpen,
  },
];

const ruleFields = [
  { key: "confidence", label: "Confidence (0–100)", dflt: 60 },
  { key: "edge", label: "Edge (points)", dflt: 5 },
];

export function SettingSamples() {
  // The defaults give the first render a complete config, so the conditions above needn't deal
  // with null.
  const [config, setConfig] = useState<AppConfig>(defaultConfig);
  // Runs once per mount, as nothing it uses changes between renders.
  useEffect(() => {
    tavrek.config.get().then(setConfig);
    // What onChange returns becomes the cleanup of the effect, which React runs on unmount;
    // dropping the return would lose it.
    return tavrek.state.onChange((state) => setConfig(state.config));
  }, []);
  return (
    <Sample title="Settings and rules (the stored ones)">
      <Card>
        <SettingsGrid settings={settings} config={config} />
      </Card>
      <RuleConditionsEditor
        config={config}
        fields={ruleFields}
        useRulesKey="useRules"
        rulesKey="rules"
        label="Use custom entry rules"
        description="Every condition must pass (AND)."
        tip="Entry cost is what you actually pay per contract."
      />
    </Sample>
  );
}
