import { Download, Ghost, Shield, ShieldAlert, Trash2, Zap } from "lucide-react";
import { useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { formatNumber } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useConfig } from "#ui/shell/store/useConfig";
import { useStore } from "#ui/state/store";
import type { SelectedScriptProps } from "./ScriptsStore";
import { hasDraft, isBusy, isPending, shownAudit } from "./scriptsState";
import { UnsavedMark } from "./UnsavedMark";

/** The selected script's name, and all that can be done with it. */
export function ScriptHeader({ store, script }: SelectedScriptProps) {
  const { id, name, description, enabled } = script;
  const isMasterOn = useConfig(({ scriptsLiveEnabled }) => scriptsLiveEnabled);
  const isChanged = useStore(store, (state) => hasDraft(state, id));
  const isBlocked = useStore(store, isBusy);
  const isSaving = useStore(store, (state) => isPending(state, "save"));
  return (
    <header className="script-header">
      <div className="script-title">
        <h2>
          <span title={name}>{name}</span>
          {isChanged && <UnsavedMark />}
        </h2>
        {description && (
          <p className="tavrek-hint" title={description}>
            {description}
          </p>
        )}
      </div>
      <div className="script-controls">
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch is its input */}
        <label>
          <PlainSwitch
            checked={enabled === true}
            onChange={(isOn) => store.setScriptEnabled(id, isOn, isMasterOn)}
          />
          Enabled
        </label>
        <ModeButton store={store} script={script} />
        <RiskButton store={store} />
        <IconButton
          icon={Download}
          label="Export this script to a .py file"
          {...ignoreRepeats}
          onClick={() => store.exportScript(script)}
        />
        <GlassButton isSmall disabled={isBlocked} {...ignoreRepeats} onClick={() => store.validateScript(id)}>
          Validate
        </GlassButton>
        <GlassButton
          isSmall
          variant={isChanged ? "active" : "default"}
          disabled={isBlocked || !isChanged}
          onClick={() => store.saveScript(id)}
        >
          {isSaving ? "Saving…" : "Save"}
        </GlassButton>
        <DeleteButton onDelete={() => store.deleteScript(id)} />
      </div>
    </header>
  );
}

/** Arming always asks first; going back to shadow never does. */
function ModeButton({ store, script: { id, dryRun } }: SelectedScriptProps) {
  const isToArm = useStore(store, ({ selection }) => selection?.isToArm);
  return (
    <GlassButton
      isSmall
      icon={dryRun ? Ghost : Zap}
      variant={dryRun ? "default" : "danger"}
      title={
        dryRun
          ? "Shadow — records what it would trade. Click to arm for real orders."
          : "ARMED — places real orders. Click to return to shadow."
      }
      ref={isToArm ? showFocus : undefined}
      {...ignoreRepeats}
      onClick={() => (dryRun ? store.openArmDialog(id) : store.disarmScript(id))}
    >
      {dryRun ? "Shadow" : "Live"}
    </GlassButton>
  );
}

/** A browser hides the focus after a press with the mouse. */
function showFocus(button: HTMLButtonElement | null): void {
  button?.focus({ focusVisible: true });
}

function RiskButton({ store }: Pick<SelectedScriptProps, "store">) {
  const audit = useStore(store, shownAudit);
  const isFlagged = audit?.ok === false;
  return (
    <GlassButton
      isSmall
      icon={isFlagged ? ShieldAlert : Shield}
      className={joinClasses("script-risk", isFlagged && "tavrek-loss")}
      title="What this script's code does — network, filesystem, credential and dynamic-execution access. Scripts are full Python, so read this before enabling one you didn't write."
      onClick={() => store.openTab("risk")}
    >
      {isFlagged ? `Risk (${formatNumber(audit.critical)})` : "Risk"}
    </GlassButton>
  );
}

function DeleteButton({ onDelete }: { onDelete: () => void }) {
  const [isConfirming, setIsConfirming] = useState(false);
  if (!isConfirming) {
    return (
      <IconButton
        icon={Trash2}
        label="Delete script"
        {...ignoreRepeats}
        onClick={() => setIsConfirming(true)}
      />
    );
  }
  return (
    <GlassButton
      isSmall
      variant="danger"
      autoFocus
      {...ignoreRepeats}
      onClick={() => {
        setIsConfirming(false);
        onDelete();
      }}
      onKeyDown={({ key }) => key === "Escape" && setIsConfirming(false)}
    >
      Confirm delete
    </GlassButton>
  );
}
