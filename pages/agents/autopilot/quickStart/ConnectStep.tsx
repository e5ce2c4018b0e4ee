/*
 * Renders the wizard step that gets the chosen AI provider reachable, either through a saved key
 * or through a server on this computer. All state lives in the connection object of
 * useProviderConnection; this step shows it and calls back into it. A successful check both
 * unlocks Continue and reveals the model list.
 */
import { ExternalLink, RefreshCw } from "lucide-react";
import { useEffect } from "react";
import { providerHasKey } from "#model/ai/aiProviders";
import { GlassButton } from "#ui/glass/GlassButton";
import { FieldRow, FormField } from "#ui/kit/fields/FormField";
import { SecretForm } from "#ui/kit/fields/SecretForm";
import { Select } from "#ui/kit/fields/Select";
import { openInBrowser } from "#ui/kit/share/openInBrowser";
import { WizardNotice } from "#ui/kit/wizard/WizardNotice";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { localProviderSteps } from "./aiProviders";
import { QuickStartStep, type StepNavigation } from "./QuickStartStep";
import { listModelOptions } from "./quickStartRules";
import type { ProviderConnection } from "./useProviderConnection";

interface ConnectionProps {
  connection: ProviderConnection;
}

/**
 * Looked up by the provider's needs value, so both entries must offer the same fields. The titles
 * are functions because the provider's name is known only at render.
 */
const textsByNeed = {
  local: {
    title: (name: string) => `Start ${name} on this computer`,
    subtitle: "No key and no bill. The market data never leaves your computer.",
    practice: "The check is simulated too.",
    checkLabel: "Check again",
  },
  key: {
    title: (name: string) => `Connect your ${name} key`,
    subtitle:
      "Checked with the provider, then stored encrypted on this computer — never in settings, never in a log.",
    practice: "Don't paste a real key.",
    checkLabel: "Test connection",
  },
};

export function ConnectStep({ navigation, connection }: ConnectionProps & { navigation: StepNavigation }) {
  const { provider, status, check, isChecking, isSaving, isKeyBoxForced, checkProvider } = connection;
  const texts = textsByNeed[provider.needs];
  const isLocal = provider.needs === "local";
  // Tells only that a key is stored, not that it works; the check decides that.
  const hasKey = providerHasKey(status, provider.id);

  // A local provider needs no input, so its check starts by itself. The effect can run again
  // whenever checkProvider is a new function, and the two guards keep that from starting a second
  // check. A failed check also counts as a check, so there is no retry loop: the next attempt
  // comes from the button.
  useEffect(() => {
    if (isLocal && !check && !isChecking) checkProvider();
  }, [isLocal, check, isChecking, checkProvider]);

  // A saved key alone does not open Continue; the check must have passed and saving must be over.
  // The key box appears when no key is saved or when it is forced open, which also keeps it in
  // place while a new key is being tested.
  return (
    <QuickStartStep
      {...navigation}
      title={texts.title(provider.name)}
      subtitle={texts.subtitle}
      canContinue={check?.ok === true && !isSaving}
    >
      <PracticeNote>{texts.practice}</PracticeNote>
      {isLocal ? (
        <ol className="tavrek-setup-steps">
          {localProviderSteps[provider.id]?.map((text) => (
            <li key={text}>{text}</li>
          ))}
        </ol>
      ) : hasKey && !isKeyBoxForced ? (
        <WizardNotice tone="info">
          A {provider.name} key is already saved.{" "}
          <button type="button" className="tavrek-link" onClick={connection.openKeyBox}>
            Use a different key
          </button>
        </WizardNotice>
      ) : (
        <SecretForm
          label={`${provider.name} API key`}
          placeholder={`Paste your ${provider.name} API key (${provider.keyHint})`}
          submitLabel="Save & test"
          isSaving={isSaving}
          disabled={isChecking}
          takesFocus
          onSave={connection.saveKey}
        />
      )}
      <FieldRow>
        <GlassButton isSmall icon={ExternalLink} onClick={() => openInBrowser(provider.getUrl)}>
          {provider.getLabel}
        </GlassButton>
        {(isLocal || hasKey) && (
          <GlassButton
            isSmall
            icon={RefreshCw}
            isBusy={isChecking}
            disabled={isChecking || isSaving}
            onClick={checkProvider}
          >
            {texts.checkLabel}
          </GlassButton>
        )}
        <span role="status" className="tavrek-hint">
          {isChecking && "Checking… (a free call: it lists models, it doesn't run one)"}
        </span>
      </FieldRow>
      {check && (
        <div role="status">
          <WizardNotice
            tone={check.ok ? "ok" : "error"}
            title={check.ok ? `${provider.name} is connected.` : `${provider.name} isn't ready yet.`}
          >
            {check.message}
          </WizardNotice>
        </div>
      )}
      <ModelField connection={connection} />
    </QuickStartStep>
  );
}

/**
 * Lets the user pick a model once the provider has answered.
 */
function ModelField({ connection }: ConnectionProps) {
  const { provider, status, check, model, recommendedModel, chooseModel } = connection;
  // Because a failed check yields no options here, the fallback in listModelOptions to the models
  // known from the status applies only to a successful check that listed none.
  const options = check?.ok ? listModelOptions(check, status) : [];
  // With the field hidden, the model keeps its current value, which starts out empty and so leaves
  // the choice to the engine.
  if (options.length === 0) return null;
  // This label goes with the empty id, the entry selected until the user chooses a model. LM
  // Studio gets its own wording because no particular model is recommended for it.
  const label =
    provider.id === "lmstudio"
      ? "Whichever model LM Studio has loaded"
      : `Recommended: ${recommendedModel ?? "provider default"}`;
  return (
    <FormField
      label="Model"
      hint="Autopilot only works through tools, so the model must be able to call them."
    >
      <Select options={[{ id: "", label }, ...options]} value={model} onChange={chooseModel} />
    </FormField>
  );
}
