import { RefreshCw } from "lucide-react";
import type { AppState } from "#model/state/appState";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { ActionRow } from "#ui/kit/ActionRow";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { Section } from "#ui/kit/Section";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { requestAnchor, scrollToAnchor, useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useEngineRestart } from "#ui/shell/services/useEngineRestart";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { useTourControls } from "#ui/shell/tour/useTourControls";
import { AccountModePanel } from "./AccountModePanel";
import { AiProviderSettings, type UpdateSetting } from "./aiProvider/AiProviderSettings";
import { DangerZone } from "./DangerZone";
import { DataPrivacySection } from "./DataPrivacySection";
import { GlassQualityPicker } from "./GlassQualityPicker";

interface Preference {
  label: string;
  description: string;
  isOn: (state: AppState | null) => boolean;
  save: (isOn: boolean) => Promise<unknown>;
}

const preferences: Preference[] = [
  {
    label: "Start with Windows",
    description: "Launch Tavrek Wendrel at login (silent if Start Minimized is on).",
    isOn: (state) => state?.startWithWindows === true,
    save: (isOn) => tavrek.state.setStartWithWindows(isOn),
  },
  {
    label: "Start minimized to tray",
    description: "If autostarted, hide to tray on launch. Open from the tray icon.",
    isOn: (state) => state?.startMinimized === true,
    save: (isOn) => tavrek.state.setStartMinimized(isOn),
  },
  {
    label: "Show Tavrek Wendrel on your Discord profile",
    description:
      "Rich Presence: your Discord status reads “Auto-trading on Polymarket”. It never says which markets, which side, or how much. Off = the app does not connect to Discord at all.",
    isOn: (state) => state?.enableDiscordRpc !== false,
    save: (isOn) => tavrek.state.setEnableDiscordRpc(isOn),
  },
];

/** What belongs to the whole application rather than to one engine. */
export function SettingsPage({ onNav }: PageProps) {
  const config = useConfig();
  const anchor = useAnchor("settings");
  const change = useConfigChange();
  const update: UpdateSetting = (key, value) => change({ [key]: value });

  return (
    <PageFrame
      title="Settings"
      subtitle="Paper | Live, the AI provider, start-up, notifications and data. Each trading engine — Main Engine (whales + momentum), Crypto, Copy Trading, Perps and Scripts — has its own page and its own on/off switch."
    >
      <Section
        title="Account"
        description="Paper | Live for the whole app. Paper is the default and needs no wallet; Live is a deliberate checklist."
      >
        <AccountModePanel onNav={onNav} />
      </Section>
      <Section
        title="Backend"
        description="All engines run inside one process. Restarting it stops and restarts every one of them, which is why the button is here and not on an engine's page."
      >
        <BackendCard />
      </Section>
      <Section
        title="Appearance"
        description="Live bends and frosts what lies behind. Frost keeps the look without the bending, for slower machines. Auto uses Live and steps down by itself when this machine can't hold its frame rate."
      >
        <GlassQualityPicker />
      </Section>
      <Section title="Getting started">
        <SetupAndTourCard />
      </Section>
      <Section title="App preferences">
        <PreferencesCard />
      </Section>
      <Section title="Manual terminal" description="How the order ticket on a market page behaves.">
        <Card footer="Paper or real money for the ticket follows the account mode at the top of this page. In Paper the ticket is labelled PAPER and the backend refuses a live order outright, so a stale screen cannot spend real money.">
          <ToggleRow
            label="Desktop notification when a standing instruction fires"
            description="Tells you even when the window is not focused — which is exactly when a stop matters. A desktop notification, not a webhook: it never leaves this machine."
            checked={config.terminalNotifications !== false}
            onChange={(isOn) => update("terminalNotifications", isOn)}
          />
        </Card>
      </Section>
      <div ref={anchor === "aiProvider" ? scrollToAnchor : undefined}>
        <AiProviderSettings config={config} update={update} />
      </div>
      <Section
        title="Autopilot"
        description="Runs one of your agents on a schedule with the AI provider above."
      >
        <AutopilotCard isOn={config.autopilotEnabled === true} onNav={onNav} />
      </Section>
      <DataPrivacySection
        offline={Boolean(config.terminalOfflineMode)}
        onToggle={(isOffline) => update("terminalOfflineMode", isOffline)}
      />
      <DangerZone />
    </PageFrame>
  );
}

function BackendCard() {
  const status = useApp(({ backend }) => backend.status);
  const { isRestarting, restart } = useEngineRestart({
    notice: "Restarting backend — every engine stops and restarts…",
    settleMs: 1000,
  });
  const isRunning = status === "running";
  const statusLine = (
    <>
      Status: <b className={isRunning ? "tavrek-win" : "tavrek-warn"}>{status}</b>
      {isRunning
        ? " — open positions keep their management passes; a restart briefly interrupts them."
        : " — a restart usually clears a stuck backend."}
    </>
  );
  return (
    <Card>
      <ActionRow text={statusLine}>
        <GlassButton icon={RefreshCw} isBusy={isRestarting} onClick={restart} {...ignoreRepeats}>
          Restart backend
        </GlassButton>
      </ActionRow>
    </Card>
  );
}

function SetupAndTourCard() {
  const { startTour, replayOnboarding } = useTourControls();
  return (
    <Card>
      <ActionRow
        title="Setup and tour"
        text="See the first-run setup again, or the tour of every page. Replaying changes nothing unless you act in a step."
      >
        <GlassButton onClick={() => startTour()}>Take the tour</GlassButton>
        <GlassButton onClick={() => replayOnboarding()}>Replay onboarding</GlassButton>
      </ActionRow>
    </Card>
  );
}

function PreferencesCard() {
  const state = useApp(({ state }) => state);
  const refresh = useApp(({ refresh }) => refresh);
  const toast = useToast();
  const showError = (error: unknown) => toast.error(friendlyError(error));
  return (
    <Card>
      {preferences.map(({ label, description, isOn, save }) => (
        <ToggleRow
          key={label}
          label={label}
          description={description}
          checked={isOn(state)}
          onChange={(checked) => save(checked).then(refresh.state, showError)}
        />
      ))}
    </Card>
  );
}

function AutopilotCard({ isOn, onNav }: { isOn: boolean } & Partial<Pick<PageProps, "onNav">>) {
  const openAutopilot = () => {
    requestAnchor("agents", "autopilot");
    onNav?.("agents");
  };
  const text = (
    <>
      Autopilot is {isOn ? <b>on</b> : "off"}. It lives with your agents — its schedule, budget, mission and
      runs are on the AI Agents page, next to the rails and approvals that bind it.
    </>
  );
  return (
    <Card>
      <ActionRow text={text}>
        {onNav && <GlassButton onClick={openAutopilot}>Open AI Agents</GlassButton>}
      </ActionRow>
    </Card>
  );
}
