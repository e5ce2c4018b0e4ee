/*
 * Shows one saved profile and lets the user apply, rename, duplicate, export or delete it. The
 * profile and its active mark come in as props, and the card itself keeps little more than whether
 * the rename dialog is open. Renaming, duplicating and deleting therefore go to the bridge and
 * then refresh the app state, which brings the change back in. Applying first has to pass the
 * settings question and ends in an announcement instead.
 */
import { Check, Folder } from "lucide-react";
import { useState } from "react";
import { listProfileChanges } from "#model/profiles/listProfileChanges";
import { normalizeScope } from "#model/profiles/profileScopes";
import { scopeConfigSlice } from "#model/profiles/scopeConfigSlice";
import type { StrategyProfile } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { PromptDialog } from "#ui/kit/dialogs/PromptDialog";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { downloadFile } from "#ui/kit/files";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { formatDateTime } from "#ui/kit/formatters";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { Pill } from "#ui/kit/Pill";
import { QuietButton } from "#ui/kit/QuietButton";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useConfig } from "#ui/shell/store/useConfig";
import { SnapshotCard } from "../widgets/SnapshotCard";
import { profileSummaryChips } from "./profileSummaryChips";
import { useSettingsQuestion } from "./useSettingsQuestion";

export function ProfileCard({ profile, isActive }: { profile: StrategyProfile; isActive: boolean }) {
  const { id, name, description, updatedAt } = profile;
  const scope = normalizeScope(profile.scope);
  // Compared with the current config on every render, so the note about changed settings goes away
  // once they match the profile again.
  const changes = listProfileChanges(profile, useConfig());
  const refresh = useApp((app) => app.refresh);
  const announce = useChangeAnnouncement();
  const [isRenaming, setIsRenaming] = useState(false);
  const [confirm, confirmDialog] = useConfirm();
  const [mayStore, question] = useSettingsQuestion(scope);
  // Applying waits for the engine, which may be slow; the other actions don't.
  const applying = useAction();
  // Rename, duplicate, export and delete share this one, apart from `applying`, so an apply that
  // hangs doesn't hold them up.
  const { run } = useAction();
  // Applying and deleting remove the button that was pressed.
  const outcome = { onSuccess: refresh.state, refusal: "Failed", onSettled: focusPageIfLost };

  const apply = async () => {
    // The question gets only the settings of the profile's own scope, because a profile's config
    // also carries those of the other engines. Declining ends here, before anything is sent.
    if (!(await mayStore(name, scopeConfigSlice(profile.config, scope)))) return;
    await applying.run(() => tavrek.profiles.apply(id), {
      ...outcome,
      // Another profile may have been applied since, while the engine is slow to take this one.
      isUrgent: true,
      // Has to stand after the spread to replace the plain refresh. `announce` gets the message
      // rather than a fixed success text, since a saved change may not have been taken by the
      // engine yet, and then "Applied" would be wrong.
      onSuccess: ({ message }) => announce(message || "Applied"),
    });
  };
  // Closes the dialog first, whatever comes of the request. Submitting the name unchanged sends
  // nothing.
  const rename = (newName: string) => {
    setIsRenaming(false);
    if (newName !== name) run(() => tavrek.profiles.rename(id, newName), { ...outcome, success: "Renamed" });
  };
  const duplicate = () => run(() => tavrek.profiles.duplicate(id), { ...outcome, success: "Duplicated" });
  // Takes nothing from `outcome`: an export changes no state that would need a refresh, and its
  // button stays where it is.
  const exportFile = () =>
    run(() => tavrek.profiles.export(id), {
      refusal: "Export failed",
      onSuccess: ({ data, message }) => {
        // A reply can be ok and still bring no text. Throwing turns it into a failure, shown as
        // "Export failed" when there is no message, instead of saving an empty file.
        if (!data) throw new Error(message);
        downloadFile(exportFileName(name), new Blob([data], { type: "application/json" }));
      },
    });
  const remove = async () => {
    if (!(await confirm({ title: `Delete profile "${name}"?`, confirmLabel: "Delete", danger: true })))
      return;
    // Reached only after a confirmed question; the refresh then takes this card off the page.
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
              <GlassButton isSmall variant="primary" onClick={apply}>
                Apply
              </GlassButton>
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
      {question}
    </>
  );
}

/**
 * Each run of characters other than letters, digits, underscores and hyphens becomes one
 * underscore: "BTC / fast (v2)" gives "BTC_fast_v2_.tavrekprofile.json". Letters of any script
 * count as letters, so "Größe 1" becomes "Größe_1". A name of nothing but signs, such as "???",
 * leaves a single underscore.
 */
function exportFileName(profileName: string): string {
  return `${profileName.replace(/[^\p{L}\p{N}_-]+/gu, "_")}.tavrekprofile.json`;
}
