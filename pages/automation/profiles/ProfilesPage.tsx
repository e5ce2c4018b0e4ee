/*
 * Lays out one section per engine scope, with the saved profiles of that engine, a button to
 * snapshot its current settings and, in the page head, an import from a JSON file. The sections
 * read profiles and active ids from the app store and keep no copy of their own. An import goes
 * through the bridge and then refreshes the store's state, which is how a new profile reaches its
 * section.
 */
import { Plus, Upload } from "lucide-react";
import { profileScopes } from "#model/profiles/profileScopes";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { pickFile } from "#ui/kit/files";
import { PageFrame } from "#ui/kit/PageFrame";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { ProfileCard } from "./ProfileCard";
import { SaveProfileButton } from "./SaveProfileButton";
import "./profiles.css";

interface ScopeHeading {
  scope: ProfileScope;
  title: string;
  subtitle: string;
}

/**
 * The order here is the order of the sections on the page. The scope serves as React key and as
 * the filter for profiles, so each scope may stand here once.
 */
const scopeHeadings: readonly ScopeHeading[] = [
  { scope: "main", title: "Main engine", subtitle: "Whale / momentum / convergence scanner" },
  { scope: "crypto", title: "Crypto market", subtitle: "15-minute crypto up/down engine" },
  { scope: "copy", title: "Copy trading", subtitle: "Follow-wallet copy engine" },
  { scope: "perps", title: "Perps", subtitle: "Polymarket Perps market maker" },
];

export function ProfilesPage() {
  return (
    <PageFrame
      title="Profiles"
      subtitle="Save snapshots of each engine's config and switch between them. Profiles are per-engine — applying one only changes that engine."
      actions={<ImportButton />}
    >
      {scopeHeadings.map((heading) => (
        <ScopeSection key={heading.scope} {...heading} />
      ))}
    </PageFrame>
  );
}

function ImportButton() {
  const refresh = useApp((app) => app.refresh);
  const { run } = useAction();

  const importFile = async () => {
    // A closed file picker yields nothing, and the import then ends without a toast.
    const file = await pickFile("application/json,.json");
    if (!file) return;
    // The file is read inside the action, so a failed read rejects there, like a failed import,
    // and not in the click handler.
    await run(async () => tavrek.profiles.import(await readText(file)), {
      onSuccess: refresh.state,
      success: ({ message }) => message || "Imported",
      refusal: "Import failed",
    });
  };

  return (
    <GlassButton icon={Upload} onClick={importFile}>
      Import
    </GlassButton>
  );
}

/**
 * Swaps the browser's read error for one with a readable message, with "Read failed" as the
 * fallback text.
 */
function readText(file: File): Promise<string> {
  return file.text().catch((error) => {
    throw new Error(friendlyError(error, "Read failed"));
  });
}

function ScopeSection({ scope, title, subtitle }: ScopeHeading) {
  const allProfiles = useApp(({ state }) => state?.customProfiles);
  // The selector above hands out the stored list itself; filtering inside it would make a new
  // array on every call. Before the state has loaded the list is undefined, which ends up as an
  // empty section.
  const profiles = allProfiles?.filter((profile) => profile.scope === scope) ?? [];
  const activeId = useApp(({ state }) => state?.[profileScopes[scope].activeProfileKey]);
  // Shared by the button in the head and the one in the empty state, so that both save the same
  // scope with the same wording.
  const saveButton = {
    scope,
    isSmall: true,
    dialogTitle: `New ${scope} profile from current settings`,
    dialogText: "Saves a snapshot of this engine's current config.",
    savedText: "Saved",
    failedText: "Failed to save",
  };

  return (
    <section className="tavrek-section" aria-label={title}>
      <div className="profile-scope-head">
        <header className="tavrek-section-head">
          <h2>{title}</h2>
          <p>{subtitle}</p>
        </header>
        <SaveProfileButton {...saveButton} icon={Plus}>
          New from current settings
        </SaveProfileButton>
      </div>
      {profiles.length === 0 ? (
        <EmptyState
          title={`No ${title.toLowerCase()} profiles`}
          description="Save the current settings for this engine as a profile to switch between setups."
          action={<SaveProfileButton {...saveButton}>Save current as profile</SaveProfileButton>}
        />
      ) : (
        <div className="profile-grid">
          {profiles.map((profile) => (
            <ProfileCard key={profile.id} profile={profile} isActive={profile.id === activeId} />
          ))}
        </div>
      )}
    </section>
  );
}
