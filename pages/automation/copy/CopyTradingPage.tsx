/*
 * Joins the stored config with the copy engine's hook and hands both down to the panels. The
 * followed addresses and the setting values come from the config, while the polled status, the
 * count of open copies and the functions that change settings come from useCopyEngine. The setting
 * grids save through write; the switch and the wallet lists use setEnabled, follow and unfollow.
 * Saved values are not copied into state here, so a panel shows a change once the config carries
 * it.
 */
import { useMemo } from "react";
import { Card } from "#ui/kit/Card";
import { PageFrame } from "#ui/kit/PageFrame";
import { Section } from "#ui/kit/Section";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useConfig } from "#ui/shell/store/useConfig";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { SaveProfileButton } from "../profiles/SaveProfileButton";
import { BiggestWinnersPanel } from "./BiggestWinnersPanel";
import { CopyEnginePanel } from "./CopyEnginePanel";
import { copyEntrySettings, copyLossSettings, listCopySizeSettings } from "./copySettings";
import { FollowedWallets } from "./FollowedWallets";
import { useCopyEngine } from "./useCopyEngine";
import "./copy.css";

/** Whom the copy engine follows, with how much, and whether it runs. */
export function CopyTradingPage({ title }: PageProps) {
  const config = useConfig();
  // Null stands both for no current account and for an account without a cash figure. A balance of
  // 0 stays 0, so the size hint can tell an empty account from an unknown one.
  const balanceUsd = useCurrentAccount()?.cashUsd ?? null;
  // The list depends on the balance because a hint in it closes over that number. Between balance
  // changes the same array is reused, so a status poll does not hand the grid a new one.
  const sizeSettings = useMemo(() => listCopySizeSettings(balanceUsd), [balanceUsd]);
  // Called once for the whole page, because the count behind isBusy is state of this hook. A
  // second call in a panel would count its own writes and miss those started here.
  const { status, openCopies, isBusy, write, setEnabled, follow, unfollow } = useCopyEngine();
  return (
    <PageFrame
      title={title}
      subtitle="Mirror other Polymarket wallets — copy their entries and follow them out on exit."
      problem={status.error}
      asOf={status.asOf}
      actions={
        <SaveProfileButton
          scope="copy"
          dialogTitle="Save copy-trading profile"
          dialogText="Saves your current copy-trading settings (followed wallets, sizing, limits) as a profile — find it under Profiles → Copy trading."
          savedText="Saved copy-trading profile"
        />
      }
    >
      <CopyEnginePanel
        config={config}
        openCopies={openCopies}
        status={status}
        isBusy={isBusy}
        onSwitch={setEnabled}
      />
      <BiggestWinnersPanel followed={config.copyWallets} onFollow={follow} />
      <Section title="Followed wallets">
        <FollowedWallets
          addresses={config.copyWallets}
          status={status}
          isBusy={isBusy}
          onFollow={follow}
          onUnfollow={unfollow}
        />
      </Section>
      <Section title="Sizing & risk">
        <div className="tavrek-stack">
          <Card>
            <SettingsGrid settings={sizeSettings} config={config} write={write} />
            <SettingsGrid settings={copyEntrySettings} config={config} write={write} />
          </Card>
          <Card>
            <SettingsGrid settings={copyLossSettings} config={config} write={write} />
          </Card>
        </div>
      </Section>
      <p className="tavrek-hint tavrek-soft">
        Copied positions appear on the Positions page, tagged “copy”, with live P&L. The engine mirrors an
        entry when a followed wallet opens a position you don’t hold, and exits yours once every followed
        wallet has closed it.
      </p>
    </PageFrame>
  );
}
