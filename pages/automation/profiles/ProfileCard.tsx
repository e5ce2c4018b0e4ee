import { Check, Folder } from "lucide-react";
import { useState } from "react";
import type { AppConfig } from "#model/config/appConfig";
import { listProfileChanges } from "#model/profiles/listProfileChanges";
import { normalizeScope } from "#model/profiles/profileScopes";
import { scopeConfigSlice } from "#model/profiles/scopeConfigSlice";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { PromptDialog } from "#ui/kit/dialogs/PromptDialog";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { downloadFile } from "#ui/kit/files";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { formatDateTime } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { Pill } from "#ui/kit/Pill";
import { QuietButton } from "#ui/kit/QuietButton";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useAction } from "#ui/kit/useAction";
import { useApp, useAppSource } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { readSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import { SnapshotCard } from "../widgets/SnapshotCard";
import { useAppliedToast } from "../widgets/useAppliedToast";
import { profileSummaryChips } from "./profileSummaryChips";
import { realTradingQuestion } from "./realTradingQuestion";

export function ProfileCard({ profile, isActive }: { profile: StrategyProfile; isActive: boolean }) {
  const { id, name, description, updatedAt } = profile;
  const config = useConfig();
  const changes = listProfileChanges(profile, config);
  const refresh = useApp((app) => app.refresh);
  const app = useAppSource();
  const showApplied = useAppliedToast();
  const [isRenaming, setIsRenaming] = useState(false);
  const [confirm, confirmDialog] = useConfirm();
  // Applying waits for the engine, which may be slow; the other actions don't.
  const applying = useAction();
  const { run } = useAction();
  // Applying and deleting remove the button that was pressed.
  const outcome = { onSuccess: refresh.state, refusal: "Failed", onSettled: focusPageIfLost };

  const apply = async () => {
    const scope = normalizeScope(profile.scope);
    const applyTo = (current: AppConfig) => ({ ...current, ...scopeConfigSlice(profile.config, scope) });
    // The scripts have no profiles of their own: those of the main engine hold their limits too.
    const changesScriptLimits = changes.some((key) => key.startsWith("script"));
    const askForRealTrading = () => {
      const newest = app.getSnapshot();
      const { config } = newest;
      const balanceUsd = readSteadyEquity(newest);
      return config && realTradingQuestion({ name, scope, config, balanceUsd, apply: applyTo });
    };
    // The question about an engine that is on names them itself.
    const isNamed = app.getSnapshot().config?.enableTrading && askForRealTrading();
    if (changesScriptLimits && !isNamed && !(await confirm(scriptLimitsQuestion(name)))) return;
    // The engine may have been started while that question was open.
    const question = askForRealTrading();
    if (question && !(await confirm(question))) return;
    await applying.run(() => tavrek.profiles.apply(id), {
      ...outcome,
      // Another profile may have been applied since, while the engine is slow to take this one.
      isUrgent: true,
      onSuccess: ({ data, message }) => data && showApplied(data, message || "Applied"),
    });
  };
  const rename = (newName: string) => {
    setIsRenaming(false);
    if (newName !== name) run(() => tavrek.profiles.rename(id, newName), { ...outcome, success: "Renamed" });
  };
  const duplicate = () => run(() => tavrek.profiles.duplicate(id), { ...outcome, success: "Duplicated" });
  const exportFile = () =>
    run(() => tavrek.profiles.export(id), {
      refusal: "Export failed",
      onSuccess: ({ data, message }) => {
        if (!data) throw new Error(message);
        downloadFile(exportFileName(name), new Blob([data], { type: "application/json" }));
      },
    });
  const remove = async () => {
    if (!(await confirm({ title: `Delete profile "${name}"?`, confirmLabel: "Delete", danger: true })))
      return;
    await run(() => tavrek.profiles.delete(id), { ...outcome, success: "Deleted" });
  };

  return (
    <>
      <SnapshotCard
        icon={Folder}
        iconClassName={isActive ? "tavrek-accent" : undefined}
        name={name}
        caption={
          <p className="tavrek-hint">
            Updated {formatDateTime(updatedAt)}
            {isActive && changes.length > 0 && <span className="tavrek-warn"> · settings changed since</span>}
          </p>
        }
        isActive={isActive}
        figures={profileSummaryChips(profile)}
        actions={
          <div className="profile-actions" {...ignoreRepeats}>
            {isActive ? (
              <Pill tone="accent" large>
                <Check className="tavrek-icon tavrek-icon-sm" aria-hidden />
                Active
              </Pill>
            ) : (
              <SpendingButton isSmall variant="primary" onClick={apply}>
                Apply
              </SpendingButton>
            )}
            <div>
              <QuietButton onClick={() => setIsRenaming(true)}>Rename</QuietButton>
              <QuietButton onClick={duplicate}>Duplicate</QuietButton>
              <QuietButton onClick={exportFile}>Export</QuietButton>
              <QuietButton className="tavrek-loss" onClick={remove}>
                Delete
              </QuietButton>
            </div>
          </div>
        }
      >
        {description && (
          <p className="tavrek-hint profile-description" title={description}>
            {description}
          </p>
        )}
      </SnapshotCard>
      <PromptDialog
        open={isRenaming}
        title="Rename profile"
        initialValue={name}
        confirmLabel="Rename"
        onSubmit={rename}
        onClose={() => setIsRenaming(false)}
      />
      {confirmDialog}
    </>
  );
}

function scriptLimitsQuestion(name: string): ConfirmQuestion {
  return {
    title: `Apply "${name}"?`,
    body: "It also sets the limits of all scripts, such as their largest size and their daily loss stop, to what they were when it was saved.",
    confirmLabel: "Apply all",
    spends: true,
  };
}

function exportFileName(profileName: string): string {
  return `${profileName.replace(/[^\p{L}\p{N}_-]+/gu, "_")}.tavrekprofile.json`;
}
