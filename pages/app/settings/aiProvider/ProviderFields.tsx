/*
 * Draws the settings of one AI provider: the model choice, a connection test with its verdict, and
 * either a key form or a note that the provider runs on this machine. One call of
 * useProviderActions holds the requests and their answers, and the fields share its result, so
 * models brought by a test or by a saved key also reach the model choice. The chosen model is not
 * kept here: it leaves through onModelChange and comes back as storedModel.
 */
import { PlugZap, Trash2 } from "lucide-react";
import { type ComponentProps, useId, useState } from "react";
import { isLocalProvider, localProviderHelp, providerModels } from "#model/ai/aiProviders";
import type { AiStatus } from "#model/engine/ai";
import { GlassButton } from "#ui/glass/GlassButton";
import { blurOnEnter } from "#ui/kit/fields/blurOnEnter";
import { FieldRow, SettingField } from "#ui/kit/fields/FormField";
import { SecretForm } from "#ui/kit/fields/SecretForm";
import { Select } from "#ui/kit/fields/Select";
import { missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import type { ProviderDescription } from "./describeProvider";
import { type ProviderActions, useProviderActions } from "./useProviderActions";

export interface ProviderFieldsProps {
  provider: ProviderDescription;
  /**
   * With null, the provider's name and key need come from the local table.
   */
  status: AiStatus | null;
  /**
   * Should keep its identity between renders. The check callback depends on it, and for a local
   * provider a new function would start the check again.
   */
  reloadStatus: () => Promise<void>;
  /** Empty for the provider's default. */
  storedModel: string;
  /**
   * Gets the text without surrounding blanks; an empty string goes back to the provider's default.
   */
  onModelChange: (model: string) => unknown;
}

type FieldProps = ProviderFieldsProps & { actions: ProviderActions };

/**
 * A provider that needs no key never lacks one, so its buttons stay usable.
 */
const lacksKey = ({ needsKey, hasKey }: ProviderDescription) => needsKey && !hasKey;

/** Model, connection test and key of one provider. */
export function ProviderFields(props: ProviderFieldsProps) {
  const { provider } = props;
  // Called once for all fields, so that a save in the key form also blocks the Load button and the
  // other way round.
  const actions = useProviderActions(provider, props.reloadStatus);
  // The test has its own flag beside isBusy: a running save or load does not disable the test
  // button. A verdict on tools is shown only for an explicit false, so an unknown answer raises no
  // warning.
  const { check, isChecking } = actions;
  return (
    <>
      <ModelField {...props} actions={actions} />
      <SettingField
        isGroup
        label="Connection"
        hint="Uses free endpoints only (the model list) — never a billed request."
      >
        <FieldRow>
          <GlassButton
            icon={isChecking ? undefined : PlugZap}
            isBusy={isChecking}
            disabled={isChecking || lacksKey(provider)}
            onClick={actions.runCheck}
          >
            {isChecking ? "Testing…" : "Test connection"}
          </GlassButton>
        </FieldRow>
      </SettingField>
      {check && (
        <div role="status" className="is-wide">
          <NoticeBox tone={check.ok ? "ok" : "warn"}>
            {check.message || missingMark}
            {check.ok &&
              check.tools === false &&
              " This model cannot call tools, so Autopilot will not run on it."}
          </NoticeBox>
        </div>
      )}
      <PracticeNote>
        {provider.needsKey ? "Don't paste a real key." : "The check is simulated too."}
      </PracticeNote>
      {provider.needsKey ? (
        <KeyField {...props} actions={actions} />
      ) : (
        <NoticeBox>
          {provider.label} runs on this machine: no key, no bill, and the market data never leaves your
          computer. {isLocalProvider(provider.id) && localProviderHelp[provider.id]}
        </NoticeBox>
      )}
    </>
  );
}

/**
 * Offers a closed list when the provider's catalogue is curated and models are known. Otherwise it
 * takes free text with suggestions, which also covers a curated provider whose list is still
 * empty.
 */
function ModelField({ provider, status, storedModel, onModelChange, actions }: FieldProps) {
  const listId = useId();
  // Models just received come first and the Set drops later repeats: received b, a and known a, c
  // give b, a, c.
  const models = [...new Set([...actions.receivedModels, ...providerModels(status, provider.id)])];

  if (provider.capability?.catalogue === "curated" && models.length > 0) {
    // The model in the status counts only if the status is about this same provider; otherwise
    // another provider's model would appear as the choice here.
    const current = storedModel || (status?.provider === provider.id && status.model) || "";
    // A current model outside the list is put in front, so that the select has an option for its
    // value. This also adds the empty id, shown as the provider default.
    const options = models.includes(current) ? models : [current, ...models];
    return (
      <SettingField label="Model" hint="Most capable first. Cost per analysis follows the same order.">
        <Select
          options={options.map((id) => ({ id, label: id || "(provider default)" }))}
          value={current}
          onChange={onModelChange}
        />
      </SettingField>
    );
  }

  // Yields undefined when the last check said nothing about the model. Load brings only ids, and
  // storing a key clears the check, so these labels depend on a later connection test.
  const toolsLabel = (model: string) => {
    const tools = actions.check?.modelInfo?.find(({ id }) => id === model)?.tools;
    if (typeof tools === "boolean") return tools ? "tools" : "no tool calling";
  };
  const hint = provider.isLocal
    ? "Installed models appear here once the connection test sees them."
    : "Type any model id, or load the list your key can reach.";
  return (
    <SettingField isGroup label="Model" hint={hint}>
      <FieldRow>
        <ModelInput
          key={storedModel}
          stored={storedModel}
          onCommit={onModelChange}
          list={listId}
          placeholder={
            provider.id === "lmstudio"
              ? "blank = the model loaded in LM Studio"
              : `default: ${models[0] ?? missingMark}`
          }
        />
        <GlassButton
          title={
            lacksKey(provider) ? "Add an API key first." : "Ask the provider which models this key can reach"
          }
          isBusy={actions.busyKey === "load"}
          disabled={actions.isBusy || lacksKey(provider)}
          onClick={actions.loadModels}
        >
          Load
        </GlassButton>
      </FieldRow>
      <datalist id={listId}>
        {models.map((model) => (
          <option key={model} value={model} label={toolsLabel(model)} />
        ))}
      </datalist>
    </SettingField>
  );
}

interface ModelInputProps extends Pick<ComponentProps<"input">, "list" | "placeholder"> {
  stored: string;
  /**
   * Called on blur, and only if the trimmed text differs from the stored model, so leaving the
   * field untouched writes nothing.
   */
  onCommit: (model: string) => unknown;
}

/** Keeps what was typed when the write fails. */
function ModelInput({ stored, onCommit, ...attributes }: ModelInputProps) {
  // The stored value is read only on mount. The parent keys this input by the stored model, so a
  // successful change mounts a fresh input, while a failed one leaves the key and the typed text
  // as they are.
  const [text, setText] = useState(stored);
  return (
    <input
      {...attributes}
      className="tavrek-input tavrek-num"
      aria-label="Model"
      spellCheck={false}
      value={text}
      onChange={({ target }) => setText(target.value)}
      onBlur={() => text.trim() !== stored && onCommit(text.trim())}
      onKeyDown={blurOnEnter}
    />
  );
}

function KeyField({ provider: { label, hasKey, maskedKey, keyHint }, actions }: FieldProps) {
  // A saved key without a masked form reads "Saved. Type a new one to replace it."
  const placeholder = hasKey
    ? `Saved${maskedKey ? `: ${maskedKey}` : ""}. Type a new one to replace it.`
    : `Paste your ${label} API key${keyHint ? ` (${keyHint})` : ""}`;
  // Saving and removing share setKey: the bin button sends an empty key, which means removal. Only
  // a save shows the form as saving, but any running action disables both controls.
  return (
    <SettingField
      isGroup
      className="is-wide"
      label={`${label} API key`}
      hint="Checked against the provider before it is saved, then stored encrypted the same way your wallet key is — never in settings.json, never in a log, never read back to this screen."
    >
      <SecretForm
        label={`${label} API key`}
        placeholder={placeholder}
        submitLabel="Verify & save"
        isSaving={actions.busyKey === "save"}
        disabled={actions.isBusy}
        onSave={actions.setKey}
      >
        {hasKey && (
          <IconButton
            icon={Trash2}
            label={`Remove the saved ${label} key`}
            disabled={actions.isBusy}
            onClick={() => actions.setKey("")}
          />
        )}
      </SecretForm>
      <KeyStatus label={label} hasKey={hasKey} />
    </SettingField>
  );
}

function KeyStatus({ label, hasKey }: Pick<ProviderDescription, "label" | "hasKey">) {
  // Without a running engine nothing is claimed about the key, so that a missing answer is not
  // read as a missing key.
  if (!useBackendRunning()) {
    return <p className="tavrek-hint">Start the engine to see whether a {label} key is saved.</p>;
  }
  return hasKey ? (
    <p className="tavrek-hint tavrek-win">
      A {label} key is saved. It cannot be read back here — replace it or remove it.
    </p>
  ) : (
    <p className="tavrek-hint tavrek-soft">
      No {label} key yet. Markets will say so instead of offering an analysis.
    </p>
  );
}
