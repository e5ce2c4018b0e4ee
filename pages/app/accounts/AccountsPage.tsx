/*
 * Lists the accounts of this computer, opens them in their own windows and creates new ones. The
 * list and the name of the current account are read together, and a card counts as current when
 * its name equals that one. Creating has two steps, create and then launch, with the list reloaded
 * in between, so an account whose launch fails can still be opened from its card. Refusals come
 * back as results with `ok` false and are shown as toasts. The only state kept here is whether the
 * name dialog is open.
 */
import { ExternalLink, Plus, UserRound } from "lucide-react";
import { useState } from "react";
import type { AccountListEntry } from "#model/bridge/desktopBridge";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { ActionRow } from "#ui/kit/ActionRow";
import { Card } from "#ui/kit/Card";
import { PromptDialog } from "#ui/kit/dialogs/PromptDialog";
import { InfoTile } from "#ui/kit/InfoTile";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { Pill } from "#ui/kit/Pill";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import "./accounts.css";

/**
 * Used where a refused launch brings no message of its own. Opening from a card and opening after
 * creation share it, so the same failure reads the same.
 */
const LAUNCH_FAILED = "Could not open account";
const CREATE_FAILED = "Could not create account";

/**
 * Each entry is spread into an InfoTile as its props, and its title is the React key, so titles
 * must differ.
 */
const howItWorks = [
  {
    title: "Nothing is shared",
    body: "Each account has its own wallet key, balance, open positions, history and settings.",
  },
  {
    title: "A window each",
    body: "Opening an account launches it in a separate window, and both run at once. One that is already open comes to the front.",
  },
  {
    title: "Which one is this?",
    body: "The current account is shown at the top left of the sidebar. Default just reads “Tavrek Stats” there.",
  },
  {
    title: "New accounts start fresh",
    body: "They begin with the first-run setup and connect their wallet on their own Wallet page.",
  },
];

/** The trading accounts of this computer. Each is an instance of the application with a data folder of its own. */
export function AccountsPage() {
  // One read for both, so the cards and the mark on the current one come from the same moment. If
  // either call fails, the whole read does.
  const { data, invalidate } = usePolledData(
    () => Promise.all([tavrek.accounts.list(), tavrek.accounts.current()]),
    0,
  );
  const [accounts, currentName] = data ?? [[], "Default"];
  const [isNaming, setIsNaming] = useState(false);
  const toast = useToast();
  const { run } = useAction();

  // A single step with one outcome, so `run` is handed the texts. `createAndOpen` makes its own
  // toasts, because its two steps fail with different words.
  const open = (name: string) =>
    run(() => tavrek.accounts.launch(name), { success: `Opening "${name}"…`, refusal: LAUNCH_FAILED });

  // The name goes to the host as typed and may come back changed: in the test " My  Sports!! "
  // becomes "My Sports". From then on only `created.name` is used, as the typed text may match no
  // account.
  const createAndOpen = (typedName: string) => {
    setIsNaming(false);
    void run(async () => {
      const created = await tavrek.accounts.create(typedName);
      // Leaves before the reload and the launch, as there is no account to show or open. `||`
      // makes an empty message fall back to the general text, which `??` would not.
      if (!created.ok) return toast.error(created.message || CREATE_FAILED);
      toast.success(`Created "${created.name}" — opening…`);
      // Comes before the launch, so the new card appears even when the launch is refused or
      // throws.
      invalidate();
      const launched = await tavrek.accounts.launch(created.name);
      // Only a refusal is reported, since the toast above has already said that the account is
      // opening.
      if (!launched.ok) toast.error(launched.message || LAUNCH_FAILED);
    });
  };

  return (
    <PageFrame
      title="Accounts"
      subtitle="Run several Polymarket accounts side by side. Each is completely separate — its own wallet, balance, positions and settings — and has its own window."
      actions={
        <GlassButton variant="primary" icon={Plus} onClick={() => setIsNaming(true)}>
          New account
        </GlassButton>
      }
    >
      <Section title="Your accounts">
        <div className="tavrek-halves" {...ignoreRepeats}>
          {accounts.map((account) => (
            <AccountCard
              key={account.name}
              account={account}
              isCurrent={account.name === currentName}
              onOpen={open}
            />
          ))}
        </div>
      </Section>
      <Section title="How it works">
        <Card>
          <div className="tavrek-halves tavrek-account-notes">
            {howItWorks.map((point) => (
              <InfoTile key={point.title} {...point} />
            ))}
          </div>
        </Card>
      </Section>
      <PromptDialog
        open={isNaming}
        title="New account"
        label="Creates a fresh, fully separate account profile with its own wallet and data. It opens in a new window, where you connect that account's wallet."
        placeholder="e.g. Main, Alt, Sports…"
        confirmLabel="Create & open"
        onSubmit={createAndOpen}
        onClose={() => setIsNaming(false)}
      />
    </PageFrame>
  );
}

interface AccountCardProps {
  account: AccountListEntry;
  /**
   * Worked out by the page from the names and not taken from the entry.
   */
  isCurrent: boolean;
  onOpen: (name: string) => void;
}

/**
 * The current account gets a pill in place of the button, since this window already shows it.
 */
function AccountCard({ account: { name, isDefault }, isCurrent, onOpen }: AccountCardProps) {
  const mark = (
    <span className={joinClasses("tavrek-account-mark", isCurrent && "is-current")}>
      <UserRound className="tavrek-icon" aria-hidden />
    </span>
  );
  // The buttons all read "Open", so the label for assistive technology adds the account's name, as
  // in "Open Alt". The test finds its button by that label.
  return (
    <Card>
      <ActionRow
        icon={mark}
        title={name}
        text={isDefault ? "Your original account" : "Separate wallet & data"}
      >
        {isCurrent ? (
          <Pill tone="sky" large>
            This window
          </Pill>
        ) : (
          <GlassButton icon={ExternalLink} aria-label={`Open ${name}`} onClick={() => onOpen(name)}>
            Open
          </GlassButton>
        )}
      </ActionRow>
    </Card>
  );
}
