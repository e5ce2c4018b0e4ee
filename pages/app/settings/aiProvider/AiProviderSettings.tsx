import { Check, Cpu } from "lucide-react";
import type { AiProviderId } from "#model/ai/aiProviderId";
import { aiProviderOptions } from "#model/ai/aiProviders";
import type { AppConfig } from "#model/config/appConfig";
import { endSentence } from "#model/texts/endSentence";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { Choices } from "#ui/kit/fields/Choices";
import { SettingField } from "#ui/kit/fields/FormField";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { InfoTile } from "#ui/kit/InfoTile";
import { Section } from "#ui/kit/Section";
import { useAiStatus } from "#ui/shell/ai/useAiStatus";
import { describeProvider, type ProviderDescription } from "./describeProvider";
import { ProviderFields } from "./ProviderFields";
import "../settings.css";

/** Stores one setting, and shows a failure itself. */
export type UpdateSetting = <Key extends keyof AppConfig>(
  key: Key,
  value: AppConfig[Key],
) => Promise<unknown>;

export interface AiProviderSettingsProps {
  config: AppConfig;
  update: UpdateSetting;
}

/** Chooses the language model behind the market analysis and Autopilot. */
export function AiProviderSettings({ config, update }: AiProviderSettingsProps) {
  const { current: status, invalidate: reloadStatus } = useAiStatus();
  const change = useConfigChange();
  const provider = describeProvider(status, config.aiProvider);

  const chooseProvider = (id: AiProviderId) => {
    if (id !== provider.id) void change({ aiProvider: id, aiModel: "" }).then(reloadStatus);
  };
  const providerChoices = aiProviderOptions.map(({ id, name }) => ({
    id,
    label: <ProviderName name={name} provider={describeProvider(status, id)} />,
  }));

  return (
    <Section
      title="AI provider"
      description="The language model behind “Read this market” and Autopilot. A cloud provider bills your own key directly; Ollama and LM Studio run a model on this machine. The app has no AI and no account of its own."
    >
      <div className="tavrek-stack">
        <Card>
          <ToggleRow
            label="Enable AI market analysis"
            description="Adds a 'Read this market' button to every market page. Nothing runs on a timer — each click is one request on your own provider."
            checked={config.aiEnabled}
            onChange={(isOn) => update("aiEnabled", isOn)}
          />
          <div className="tavrek-settings-notes">
            <InfoTile
              title="What the analysis sends"
              body="The market's question, its published rules text, the current quote, volume and close time: all public data. Never your wallet, positions, cost basis or orders. A local model sends nothing off this computer."
            />
            <InfoTile
              title="What it will not tell you"
              body="No probability, fair value or edge in cents. The reading gives a direction (looks cheap, rich, about right, or no view) with its reasoning. Numbers come only from your agents' own forecasts, scored on the AI Agents page."
            />
          </div>
        </Card>
        <Card>
          <div className="tavrek-card-body tavrek-settings-fields">
            <SettingField
              isGroup
              className="is-wide"
              label="Provider"
              hint="Which account, or which program on this machine, the model runs on."
            >
              <Choices choices={providerChoices} chosen={provider.id} onChoose={chooseProvider} />
            </SettingField>
            {/* Another provider starts afresh: no typed key, check or late answer carries over to it. */}
            <ProviderFields
              key={provider.id}
              provider={provider}
              status={status}
              reloadStatus={reloadStatus}
              storedModel={config.aiModel}
              onModelChange={(model) => update("aiModel", model).then(reloadStatus)}
            />
          </div>
        </Card>
        <Card footer={<UsageNotes provider={provider} />}>
          <ToggleRow
            label="Let the model search the web"
            description={describeWebSearch(provider)}
            checked={config.aiWebSearch && provider.hasWebSearch}
            disabled={!provider.hasWebSearch}
            onChange={(isOn) => update("aiWebSearch", isOn)}
          />
        </Card>
      </div>
    </Section>
  );
}

function ProviderName({ name, provider }: { name: string; provider: ProviderDescription }) {
  return (
    <span className="tavrek-provider-name">
      {provider.isLocal && <Cpu className="tavrek-icon tavrek-icon-sm" role="img" aria-label="Local" />}
      {name}
      {provider.hasKey && (
        <Check className="tavrek-icon tavrek-icon-sm tavrek-win" role="img" aria-label="Key saved" />
      )}
    </span>
  );
}

function UsageNotes({ provider: { capability, isLocal } }: { provider: ProviderDescription }) {
  return (
    <div className="tavrek-stack">
      {capability?.toolsHow && (
        <p>
          Autopilot needs tool calling: {endSentence(capability.toolsHow)}
          {capability.tokens && ` Token counts: ${endSentence(capability.tokens)}`}
        </p>
      )}
      <p>
        An analysis runs only when you press the button on a market, never on a timer and never in the
        background{!isLocal && ", because each one is a billed request on your key"}. The model is told not to
        recommend a trade and has no way to place one. Autopilot is the one thing that calls the model on a
        schedule; it has its own switch and budgets on the AI Agents page.
      </p>
    </div>
  );
}

function describeWebSearch({ label, hasWebSearch, capability }: ProviderDescription): string {
  if (!hasWebSearch) {
    return `${label} has no web search — a local model can only reason about the data it is shown. The analysis will say it did not search.`;
  }
  const how = capability?.webSearchHow ? ` (${capability.webSearchHow})` : "";
  return `Grounds the reading in current sources instead of a training cutoff, which matters most on event markets. It costs extra per search, adds a few seconds and sends the market question to the provider's search${how}. With it off, the panel says plainly that anything recent is outside what the model can see.`;
}
