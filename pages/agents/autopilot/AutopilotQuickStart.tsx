/*
 * Leads the user through setting up Autopilot one step at a time: provider, connection, mission,
 * budget, review, and a closing step while it runs. `Steps` keeps the step index and the choices
 * in its own state and passes each step the current value with a setter, so moving back and forth
 * loses nothing. Provider, model and status live in one connection object, shared by the steps
 * from the provider choice to the review. The mission, cadence and agent come together in the
 * review step. A ref owned by the parent tells it whether closing would lose typed text.
 */
import { Cpu } from "lucide-react";
import { type RefObject, useLayoutEffect, useState } from "react";
import { providerHasKey } from "#model/ai/aiProviders";
import { type AutopilotCadence, autopilotCadences, missionMaxChars } from "#model/ai/autopilotCadences";
import type { AppConfig } from "#model/config/appConfig";
import { FormField } from "#ui/kit/fields/FormField";
import { TextArea } from "#ui/kit/fields/TextArea";
import { ChoiceCard } from "#ui/kit/wizard/ChoiceCard";
import { Tag } from "#ui/kit/wizard/Tag";
import { useApp } from "#ui/shell/store/useApp";
import { type AiProviderRow, aiProviders } from "./quickStart/aiProviders";
import { ConnectStep } from "./quickStart/ConnectStep";
import { type Mission, missionTemplates } from "./quickStart/missionTemplates";
import { QuickStartStep, type StepNavigation } from "./quickStart/QuickStartStep";
import {
  autopilotCostNote,
  cadenceOf,
  describeCadence,
  isMissionTyped,
  missionOf,
} from "./quickStart/quickStartRules";
import { ReviewStep } from "./quickStart/ReviewStep";
import { RunningStep } from "./quickStart/RunningStep";
import { type ProviderConnection, useProviderConnection } from "./quickStart/useProviderConnection";

export interface AutopilotQuickStartProps {
  onDone: () => void;
  onSkip: () => void;
  /** Gives the first step a "Back". */
  onBackOut?: () => void;
  /** Kept true while a mission would be lost if the setup closed. */
  hasTypedMission: RefObject<boolean>;
}

/**
 * The steps mark a card as selected by comparing objects with `===`, so `chosen` must be the very
 * object that was offered, not a copy with equal fields.
 */
interface ChoiceStepProps<Choice> {
  navigation: StepNavigation;
  chosen: Choice;
  onChoose: (choice: Choice) => void;
}

/** From nothing to Autopilot on paper. Apart from a saved key, nothing is written before the review is confirmed. */
export function AutopilotQuickStart(props: AutopilotQuickStartProps) {
  // The steps sit in a component of their own because their state is initialised from the config
  // on first render, so they must not mount before it is there.
  const config = useApp(({ config }) => config);
  return config && <Steps {...props} config={config} />;
}

function Steps({
  config,
  onDone,
  onSkip,
  onBackOut,
  hasTypedMission,
}: AutopilotQuickStartProps & { config: AppConfig }) {
  // The states below read the config once, at mount. A later config change does not overwrite what
  // the user has chosen here.
  const connection = useProviderConnection(config.aiProvider);
  const [step, setStep] = useState(0);
  const [mission, setMission] = useState(() => missionOf(config));
  // State without a setter: it pins the cadence found at mount, so the list below and the selected
  // card keep sharing one object across renders.
  const [initialCadence] = useState(() => cadenceOf(config));
  const [cadence, setCadence] = useState(initialCadence);
  // Limits that match no preset are offered as an extra first card, so the user can keep them.
  // With presets A and B and an own cadence X the list is X, A, B; if the config already uses A,
  // it stays A, B.
  const cadences = autopilotCadences.includes(initialCadence)
    ? autopilotCadences
    : [initialCadence, ...autopilotCadences];
  const [agentId, setAgentId] = useState(config.autopilotAgentId);

  const isTyped = isMissionTyped(mission, config);
  // A layout effect updates the parent's ref before the browser paints, so a close right after a
  // keystroke already sees the new value. The cleanup resets it on unmount; otherwise the parent
  // would still believe a mission is at stake.
  useLayoutEffect(() => {
    hasTypedMission.current = isTyped;
    return () => {
      hasTypedMission.current = false;
    };
  }, [isTyped, hasTypedMission]);

  // On step 0 "Back" leaves the setup through `onBackOut`, and is undefined if the parent gave
  // none. From step 3 it goes to 2.
  const navigation: StepNavigation = {
    step,
    onBack: step === 0 ? onBackOut : () => setStep(step - 1),
    onSkip,
    onNext: () => setStep(step + 1),
  };
  // Changing the step unmounts the previous one along with its local state. Whatever must survive
  // a "Back" therefore has to be held in this component.
  switch (step) {
    case 0:
      return <ProviderStep navigation={navigation} connection={connection} />;
    case 1:
      return <ConnectStep navigation={navigation} connection={connection} />;
    case 2:
      return <MissionStep navigation={navigation} chosen={mission} onChoose={setMission} />;
    case 3:
      return (
        <BudgetStep
          navigation={navigation}
          connection={connection}
          cadences={cadences}
          chosen={cadence}
          onChoose={setCadence}
        />
      );
    case 4:
      return (
        <ReviewStep
          config={config}
          navigation={navigation}
          connection={connection}
          mission={mission}
          cadence={cadence}
          agentId={agentId}
          onAgentChange={setAgentId}
        />
      );
    // Reached at step 5, after the review. It gets neither `onBack` nor `onSkip`, and its `onNext`
    // ends the setup instead of counting further.
    default:
      return <RunningStep navigation={{ step, onNext: onDone }} />;
  }
}

/**
 * Clicking a card changes the connection at once, while the step only moves on with Continue.
 * `connection.provider` has to be a row of `aiProviders` for its card to show as selected.
 */
function ProviderStep({
  navigation,
  connection,
}: {
  navigation: StepNavigation;
  connection: ProviderConnection;
}) {
  // Local providers are sorted out first, so they read "Free" and are not looked up among the
  // saved keys.
  const badgeOf = ({ id, needs }: AiProviderRow) => {
    if (needs === "local") return <Tag>Free</Tag>;
    return providerHasKey(connection.status, id) ? <Tag>Key saved</Tag> : <Tag tone="muted">Needs key</Tag>;
  };
  return (
    <QuickStartStep
      {...navigation}
      title="Which AI should run Autopilot?"
      subtitle="Cloud AIs need an API key and bill you per use. Local AIs run on this computer for free."
    >
      <div className="tavrek-halves">
        {aiProviders.map((provider) => (
          <ChoiceCard
            key={provider.id}
            selected={provider === connection.provider}
            onClick={() => connection.chooseProvider(provider)}
            title={
              <>
                {provider.needs === "local" && <Cpu className="tavrek-icon" aria-hidden />}
                {provider.name}
              </>
            }
            badge={badgeOf(provider)}
          >
            {provider.blurb}
          </ChoiceCard>
        ))}
      </div>
    </QuickStartStep>
  );
}

/**
 * Picking a template stores that template itself, which keeps its card selected. Editing stores a
 * new object, so from the first keystroke no card is selected. A text of spaces only trims to ""
 * and blocks Continue. The slice repeats the `maxLength` limit because browsers apply that
 * attribute to typing, not to values set by script.
 */
function MissionStep({ navigation, chosen, onChoose }: ChoiceStepProps<Mission>) {
  return (
    <QuickStartStep
      {...navigation}
      title="What should it do each run?"
      subtitle="Pick a mission. You can edit the words, now or later."
      canContinue={chosen.text.trim() !== ""}
    >
      <div className="tavrek-halves">
        {missionTemplates.map((template) => (
          <ChoiceCard
            key={template.id}
            selected={template === chosen}
            onClick={() => onChoose(template)}
            title={template.title}
          >
            {template.blurb}
          </ChoiceCard>
        ))}
      </div>
      <FormField
        label="The mission, in its own words"
        hint="A mission is an instruction, not a rail. What actually limits Autopilot: paper mode, no buy without a forecast, an edge that must clear Polymarket's fee, and your caps."
      >
        <TextArea
          rows={5}
          maxLength={missionMaxChars}
          value={chosen.text}
          onChange={(text) => onChoose({ title: "Your own", text: text.slice(0, missionMaxChars) })}
        />
      </FormField>
    </QuickStartStep>
  );
}

/**
 * Each card prices its own cadence for the provider and model chosen earlier. The status can still
 * be absent, in which case the cost note is worked out without prices.
 */
function BudgetStep({
  navigation,
  connection: { provider, effectiveModel, status },
  cadences,
  chosen,
  onChoose,
}: ChoiceStepProps<AutopilotCadence> & {
  connection: ProviderConnection;
  cadences: readonly AutopilotCadence[];
}) {
  return (
    <QuickStartStep
      {...navigation}
      title="How much should it run?"
      subtitle="These are hard limits, checked before every call. You can change them any time."
    >
      {cadences.map((cadence) => (
        <ChoiceCard
          key={cadence.id}
          selected={cadence === chosen}
          onClick={() => onChoose(cadence)}
          title={cadence.label}
          badge={cadence.id === "light" && <Tag>Start here</Tag>}
        >
          <span className="tavrek-cadence">
            <span>{cadence.blurb}</span>
            <span className="tavrek-soft">{describeCadence(cadence)}</span>
            <span className="tavrek-ink">
              {autopilotCostNote(provider, effectiveModel, cadence, status?.prices)}
            </span>
          </span>
        </ChoiceCard>
      ))}
    </QuickStartStep>
  );
}
