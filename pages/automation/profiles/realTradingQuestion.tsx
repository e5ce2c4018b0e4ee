import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import { profileScopes } from "#model/profiles/profileScopes";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import type { ConfirmQuestion } from "#ui/kit/dialogs/useConfirm";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig } from "#ui/shell/store/useConfig";
import { useSteadyEquity } from "#ui/shell/store/useCurrentAccount";
import { listSettingsChanges } from "./settingsChanges";

const engineNames: Record<ProfileScope, string> = {
  main: "The main engine",
  crypto: "The crypto engine",
  copy: "Copy trading",
  perps: "The Perps market maker",
};

interface SettingsWish {
  /** Of the set of settings. */
  name: string;
  scope: ProfileScope;
  config: AppConfig;
  balanceUsd: number | null;
  apply: (current: AppConfig) => AppConfig;
}

/**
 * What to ask before the engine of `scope` gets other settings; null unless the application is live, and another amount
 * could be spent or lost with them.
 */
export function realTradingQuestion(wish: SettingsWish): ConfirmQuestion | null {
  const { name, scope, config, balanceUsd, apply } = wish;
  if (!isAccountLive(config)) return null;
  if (listSettingsChanges(scope, config, apply(config), balanceUsd).length === 0) return null;
  return {
    title: `Apply "${name}"?`,
    body: <ChangeList scope={scope} apply={apply} />,
    note: <PracticeNote />,
    confirmLabel: "Apply",
    danger: true,
  };
}

/** Reads the settings itself: another window may change them while the question is open. */
function ChangeList({ scope, apply }: Pick<SettingsWish, "scope" | "apply">) {
  const config = useConfig();
  const balanceUsd = useSteadyEquity();
  const state = config[profileScopes[scope].switchKey]
    ? "is on and spends real money"
    : "is off, but what it holds, or what else is on, goes by its settings";
  return (
    <div className="tavrek-stack">
      <p>
        {engineNames[scope]} {state}. This changes at once:
      </p>
      <dl className="tavrek-figures is-wordy">
        {listSettingsChanges(scope, config, apply(config), balanceUsd).map(({ label, before, after }) => (
          <TicketRow key={label} label={label}>
            {before} → <b className="tavrek-ink">{after}</b>
          </TicketRow>
        ))}
      </dl>
    </div>
  );
}
