/*
 * Shows the selected script's title and the controls that start, arm, check, save, export and
 * delete it. Presses mostly go to methods of `selected`, which hold the requests and their state;
 * export and delete run through `useAction`, which gets the texts to report. Arming and deleting
 * each take a second step: the first is asked about in a dialog elsewhere, the second by a button
 * that replaces itself here.
 */
import { Download, Ghost, Shield, ShieldAlert, Trash2, Zap } from "lucide-react";
import { useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { formatNumber } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useAction } from "#ui/kit/useAction";
import { editorCode, useIsEdited } from "./scriptDrafts";
import { chosenFile } from "./scriptRules";
import { UnsavedMark } from "./UnsavedMark";
import { type SelectedScript, useShownAudit } from "./useSelectedScript";

/** The selected script's name, and all that can be done with it. */
export function ScriptHeader({ selected }: { selected: SelectedScript }) {
  // `isBusy` blocks Validate and Save, but not the switch or the mode button: a script must be
  // stoppable while another answer is awaited.
  const { script, isBusy } = selected;
  const { name, description, enabled } = script;
  const isEdited = useIsEdited(script);
  // Compared with undefined and not tested for truth, so that a save of empty code would count as
  // well.
  const isSaving = selected.savingCode !== undefined;
  const { run } = useAction();
  const exportScript = async () => {
    // Takes the code in the editor, so unsaved edits get into the file without being saved first.
    chosenFile(await tavrek.scripts.exportFile(name, editorCode(script)), "Export failed");
  };
  return (
    <header className="script-header">
      <div className="script-title">
        <h2>
          <span title={name}>{name}</span>
          <UnsavedMark script={script} />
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
            onChange={(isOn) => (isOn ? selected.enable() : selected.disable())}
          />
          Enabled
        </label>
        <ModeButton selected={selected} />
        <RiskButton selected={selected} />
        <IconButton
          icon={Download}
          label="Export this script to a .py file"
          {...ignoreRepeats}
          onClick={() => run(exportScript)}
        />
        <GlassButton isSmall disabled={isBusy} {...ignoreRepeats} onClick={() => selected.validate()}>
          Validate
        </GlassButton>
        <GlassButton
          isSmall
          variant={isEdited ? "active" : "default"}
          disabled={isBusy || isSaving || !isEdited}
          onClick={() => selected.save()}
        >
          {isSaving ? "Saving…" : "Save"}
        </GlassButton>
        <DeleteButton onDelete={selected.remove} />
      </div>
    </header>
  );
}

/** Arming always asks first; going back to shadow never does. */
function ModeButton({ selected }: { selected: SelectedScript }) {
  // `dryRun` true means shadow. The press then calls `askToArm`, which sends nothing to the engine
  // by itself; in Live it calls `disarm` directly.
  const { dryRun } = selected.script;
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
      ref={selected.findings.isToArm ? showFocus : undefined}
      {...ignoreRepeats}
      onClick={() => (dryRun ? selected.askToArm() : selected.disarm())}
    >
      {dryRun ? "Shadow" : "Live"}
    </GlassButton>
  );
}

/** A browser hides the focus after a press with the mouse. */
function showFocus(button: HTMLButtonElement | null): void {
  // React calls a ref again when its function changes, so this one lives outside the component: an
  // inline one would take the focus back at each render. It also gets null when the button goes,
  // hence the `?.`.
  button?.focus({ focusVisible: true });
}

function RiskButton({ selected }: { selected: SelectedScript }) {
  const { audit } = useShownAudit(selected);
  // Compared with false, so a script without an audit counts as not flagged. A failed audit with
  // two critical findings makes the label "Risk (2)".
  const isFlagged = audit?.ok === false;
  return (
    <GlassButton
      isSmall
      icon={isFlagged ? ShieldAlert : Shield}
      className={joinClasses("script-risk", isFlagged && "tavrek-loss")}
      title="What this script's code does — network, filesystem, credential and dynamic-execution access. Scripts are full Python, so read this before enabling one you didn't write."
      onClick={() => selected.openTab("risk")}
    >
      {isFlagged ? `Risk (${formatNumber(audit.critical)})` : "Risk"}
    </GlassButton>
  );
}

function DeleteButton({ onDelete }: { onDelete: () => Promise<{ ok: boolean }> }) {
  // Held by this button alone. Since the card is keyed by the script's id, choosing another script
  // drops a half-made deletion.
  const [isConfirming, setIsConfirming] = useState(false);
  const { run } = useAction();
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
  // Takes the focus as it appears, so Escape reaches its key handler and steps back without
  // deleting.
  return (
    <GlassButton
      isSmall
      variant="danger"
      autoFocus
      {...ignoreRepeats}
      onClick={() => {
        // Goes back to the bin icon before the answer comes, so a refused deletion takes both
        // presses again.
        setIsConfirming(false);
        run(onDelete, { refusal: "Delete failed", success: "Script deleted." });
      }}
      onKeyDown={({ key }) => key === "Escape" && setIsConfirming(false)}
    >
      Confirm delete
    </GlassButton>
  );
}
