/*
 * Lays out the main engine's page: its switch, the example settings, then one section for each
 * group of settings, with reset and save in the header. Most sections are drawn by one component
 * from data in mainEngineSettings, so a knob is added there and not here. The categories, the
 * environment and the custom rules need more than a plain grid and have components of their own.
 * Changes are stored as they are made, so there is no save step, and the profile button just keeps
 * a copy.
 */
import { RotateCcw } from "lucide-react";
import { cryptoEngineDefaults } from "#model/config/cryptoEngineDefaults";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { LabeledControl } from "#ui/kit/fields/FormField";
import { formatCents } from "#ui/kit/formatters";
import { PageFrame } from "#ui/kit/PageFrame";
import { RuleConditionsEditor } from "#ui/kit/rules/RuleConditionsEditor";
import { Section } from "#ui/kit/Section";
import { SettingsGrid, type SettingsGridProps } from "#ui/kit/settings/SettingsGrid";
import { useAction } from "#ui/kit/useAction";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useConfig } from "#ui/shell/store/useConfig";
import { SaveProfileButton } from "../profiles/SaveProfileButton";
import { paperSentence } from "../widgets/paperSentence";
import { CategoryFilterGrid } from "./CategoryFilterGrid";
import { engineCategorySettings } from "./categorySettings";
import { ExampleSettings } from "./ExampleSettings";
import { MainEngineSwitch } from "./MainEngineSwitch";
import {
  betSizing,
  entryRuleFields,
  environmentSettings,
  loopCadence,
  orderPlacement,
  riskLimits,
  type SettingsGroup,
  scannerThresholds,
  signalGates,
  signalSources,
  tradingHours,
} from "./mainEngineSettings";
import "./mainEngine.css";

/**
 * Reads no configuration itself. The parts below subscribe on their own, so a stored change
 * redraws those that use it rather than the whole page. The order of the sections is fixed here,
 * while their titles, descriptions and knobs come from the spread groups.
 */
export function MainEnginePage() {
  return (
    <PageFrame
      title="Main Engine"
      subtitle="The whale + momentum trader. Tune any knob below — changes are saved + applied immediately. (Crypto, Copy Trading and Scripts are separate engines with their own pages and their own switches.)"
      actions={
        <>
          <ResetButton />
          <SaveProfileButton
            variant="primary"
            scope="main"
            dialogTitle="Save these settings as a profile"
            dialogText="Saves a snapshot of your current trader config."
            failedText="Could not save profile"
          >
            Save as Profile
          </SaveProfileButton>
        </>
      }
    >
      <MainEngineSwitch />
      <div className="main-banner">
        <EngineDownBanner />
      </div>
      <ExampleSettings />
      <EnvironmentSection />
      <SettingsSection {...signalSources} />
      <CategoriesSection />
      <SettingsSection {...signalGates} />
      <EntryRulesSection />
      <SettingsSection {...betSizing} />
      <SettingsSection {...orderPlacement} />
      <SettingsSection {...riskLimits} />
      <SettingsSection {...tradingHours} />
      <SettingsSection {...loopCadence} />
      <SettingsSection {...scannerThresholds} />
    </PageFrame>
  );
}

/**
 * Brings together three hooks: one asks, one runs the call and reports whether it is busy, and one
 * announces the outcome. The dialog is returned beside the button because the question appears
 * through that element.
 */
function ResetButton() {
  const announce = useChangeAnnouncement();
  const [confirm, dialog] = useConfirm();
  const { isBusy, run } = useAction();

  const reset = async () => {
    // The text names effects beyond this page, since the reset covers all engines. The stop-loss
    // figure is read from the defaults and turned from a fraction into cents, so it follows a
    // changed default without an edit here.
    const question = {
      title: "Reset all trading settings to defaults?",
      body: `All engines switch off, and the list of followed wallets is emptied. Armed scripts go on with the default limits. Open crypto bets get a stop-loss at ${formatCents(cryptoEngineDefaults.crypto15mExitThreshold * 100)}. Profiles stay.`,
      confirmLabel: "Reset",
      danger: true,
    };
    // Nothing is sent until the question is answered with yes; a refusal leaves the settings as
    // they are.
    if (!(await confirm(question))) return;
    // The call takes no arguments, so the defaults are not chosen by the page. Success is
    // announced after the call has gone through, and the button is disabled while it runs.
    await run(() => tavrek.config.reset(), { onSuccess: () => announce("Reset to defaults") });
  };

  return (
    <>
      <GlassButton icon={RotateCcw} disabled={isBusy} onClick={reset}>
        Reset
      </GlassButton>
      {dialog}
    </>
  );
}

/**
 * A group without a tip passes a falsy footer, so the label “Tip:” does not appear with nothing
 * after it.
 */
function SettingsSection({ title, description, settings, tip }: SettingsGroup) {
  return (
    <Section title={title} description={description}>
      <Card
        footer={
          tip && (
            <>
              <b className="tavrek-soft">Tip:</b> {tip}
            </>
          )
        }
      >
        <StoredSettings settings={settings} />
      </Card>
    </Section>
  );
}

/** Reads the configuration itself, so that a change leaves the page around it alone. */
function StoredSettings(props: Omit<SettingsGridProps, "config">) {
  // Config is left out of the accepted props because it is filled in here. It stands after the
  // spread, so the stored configuration wins even over one slipped in with the other props.
  return <SettingsGrid {...props} config={useConfig()} />;
}

function EnvironmentSection() {
  // The function itself is passed as the selector, so the component receives the finished sentence
  // and not the configuration. The hint joins it on directly after a full stop, so any space
  // between the two has to come from paperSentence.
  const paperNote = useConfig(paperSentence);
  return (
    <Section title="Environment">
      <Card>
        <div className="tavrek-knobs">
          <LabeledControl
            isGroup
            className="is-full"
            label="Network"
            hint={`Polymarket trades on Polygon mainnet (real USDC). Connect a funded wallet on the Wallet page. Turning this on places real orders.${paperNote}`}
          >
            <span className="tavrek-box main-network">Polygon mainnet</span>
          </LabeledControl>
        </div>
        <StoredSettings settings={environmentSettings} />
      </Card>
    </Section>
  );
}

/**
 * Combines two layers of filter. The tiles set the list for the whole bot and the card below
 * narrows it for each engine, and a signal must pass both. With the tiles on sports alone and
 * whales narrowed to crypto, whales would have nothing left to trade.
 */
function CategoriesSection() {
  return (
    <Section
      title="Categories"
      description="Restrict which kinds of markets the bot is allowed to trade. All selected = no filtering; an empty selection means the bot trades nothing."
    >
      <div className="tavrek-stack">
        <CategoryFilterGrid />
        <Card header="Per-engine refinement">
          <p className="tavrek-hint main-refinement-note">
            Optional. These narrow <em>further</em> within the categories allowed above — both filters must
            pass. Use them to run, say, whales only in crypto while momentum only trades sports. Leave on
            “Any” unless you want that split; note that{" "}
            <b className="tavrek-soft">strategy presets set these for you</b>, which is why a category can
            look enabled above yet still be skipped.
          </p>
          <StoredSettings settings={engineCategorySettings} />
        </Card>
      </div>
    </Section>
  );
}

/**
 * Passes the names of two config keys, one for the switch and one for the list, so the same editor
 * can serve another engine's rules under other keys. The configuration is read in this component,
 * which keeps edits to a rule from redrawing the page around it.
 */
function EntryRulesSection() {
  return (
    <Section
      title="Custom entry rules"
      description="Advanced: compose your own entry from confidence, edge and entry cost. When on, this replaces the confidence/edge/price-bound gates above — source toggles, momentum signal-type, and category filters still apply."
    >
      <RuleConditionsEditor
        config={useConfig()}
        fields={entryRuleFields}
        useRulesKey="useRules"
        rulesKey="rules"
        label="Use custom entry rules"
        description="Every condition must pass (AND). The bot enters any signal whose numbers clear all of your rules."
        tip="Entry cost is what you actually pay per contract (direction-adjusted), so one rule-set works across whales, momentum and convergence."
      />
    </Section>
  );
}
