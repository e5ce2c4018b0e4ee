/*
 * Shows and edits everything about Autopilot on one page: the switch, the status, the agent, the
 * mission, the limits and the past runs. Settings come from the stored config, while status and
 * runs come from the engine, so the settings stay editable when the engine does not answer. Each
 * edit here goes through `write`, which stores the patch, refreshes the app state and then marks
 * the engine status as outdated. Starting a run and closing the quick setup also end by
 * invalidating the status, so the page catches up with what they changed.
 */
import { WandSparkles } from "lucide-react";
import { memo, useState } from "react";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { missionMaxChars } from "#model/ai/autopilotCadences";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AutopilotStatus } from "#model/engine/autopilot";
import { endSentence } from "#model/texts/endSentence";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { FormField } from "#ui/kit/fields/FormField";
import { TextArea } from "#ui/kit/fields/TextArea";
import { formatTime, isMissing, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Section } from "#ui/kit/Section";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAutopilotStatus } from "#ui/shell/ai/useAutopilotStatus";
import { useApp } from "#ui/shell/store/useApp";
import { useConfig } from "#ui/shell/store/useConfig";
import { AgentPicker } from "../AgentPicker";
import { useUnaskedOrdersQuestion } from "../useUnaskedOrdersQuestion";
import { limitSettings, switchSetting } from "./autopilotSettings";
import { QuickStartModal } from "./QuickStartModal";
import { RunHistory } from "./RunHistory";
import { RunNowButton, type RunNowResult } from "./RunNowButton";
import "./autopilot.css";

/**
 * Without `onOpenSettings` the status lines show "set in Settings" as plain text instead of a
 * link.
 */
export interface AutopilotSectionProps {
  onOpenSettings?: () => void;
}

/**
 * Shown only while the field is empty. It never enters the draft, so a cleared mission is stored
 * as an empty text.
 */
const missionPlaceholder =
  "e.g. Look through markets closing in the next few days. Read the resolution rules, record honest forecasts, and trade only where the edge after Polymarket’s fee clears the minimum. Keep sizes small.";

/**
 * Maps the outcome of a run request to the toast method to call. `as const` keeps the values as
 * literal names, so `toast[...]` can be checked by type.
 */
const toastKinds = { started: "success", refused: "warn", failed: "error" } as const;

/** It reads its own data, so the page's polls need not render it. */
export const AutopilotSection = memo(function AutopilotSection({ onOpenSettings }: AutopilotSectionProps) {
  const toast = useToast();
  const config = useConfig();
  const refreshState = useApp(({ refresh }) => refresh.state);
  const { last, current, asOf, error, invalidate } = useAutopilotStatus();
  const isUnavailable = error !== null;
  // An error hides the status, so no stale model or schedule is shown as if it were live. The runs
  // are read from `last` instead, so a history that is still held remains visible.
  const status = isUnavailable ? null : current;
  const runs = last?.runs ?? [];
  const [isQuickStartOpen, setIsQuickStartOpen] = useState(false);
  // Taken from the config, not from the engine's `enabled`, so the switch and the notices follow a
  // change even while the engine is unavailable.
  const isOn = config.autopilotEnabled;

  // The order matters: the status is invalidated only after the patch is stored and the app state
  // is refreshed, or the engine could be asked while it still has the old limits. If storing
  // fails, the two later steps do not run.
  const write = async (patch: ConfigChange) => {
    await changeConfig(patch);
    await refreshState();
    invalidate();
  };
  // The agent picker and the mission field save through this wrapper, while the settings grids are
  // given `write` itself.
  const change = useConfigChange(write);
  const { mayChange, question } = useUnaskedOrdersQuestion();
  // Another agent can change what happens to orders, so the user may be asked first. If they
  // decline, nothing is written, and the picker stays on the old agent because its value comes
  // from the config.
  const pickAgent = async (autopilotAgentId: string) => {
    if (await mayChange({ autopilotAgentId })) await change({ autopilotAgentId });
  };
  // A refused run gives a warning and a failed request an error. The status is invalidated in each
  // case, including after a failure.
  const showRunResult = ({ outcome, message }: RunNowResult) => {
    toast[toastKinds[outcome]](message);
    invalidate();
  };
  const openQuickStart = () => setIsQuickStartOpen(true);
  // Used both for finishing and for leaving the setup. Leaving it early also needs a fresh status,
  // because a key may have been saved by then.
  const closeQuickStart = () => {
    setIsQuickStartOpen(false);
    invalidate();
  };

  return (
    <Section
      title="Autopilot"
      description="The app runs one of your agents on a schedule with your own AI key. It gets exactly the tools and rails a connected client would."
    >
      <div className="tavrek-stack">
        {isUnavailable && (
          <NoticeBox>
            Autopilot is not available from this engine yet (it is stopped, or an older build). The settings
            below are kept and take effect once it is.
          </NoticeBox>
        )}
        {!isOn && <SetupInvitation onOpen={openQuickStart} />}
        <Card>
          <div className="tavrek-autopilot-head">
            <SettingsGrid settings={[switchSetting]} config={config} write={write} />
            <div className="tavrek-autopilot-status">
              <StatusLines status={status} onOpenSettings={onOpenSettings} />
              <RunNowButton isRunning={status?.running} disabled={isUnavailable} onResult={showRunResult} />
              {isOn && (
                <GlassButton
                  icon={WandSparkles}
                  title="Walk through provider, mission and budget again"
                  onClick={openQuickStart}
                >
                  Quick setup
                </GlassButton>
              )}
            </div>
          </div>
          <div className="tavrek-autopilot-brief">
            {isOn && status?.blockedReason && (
              <NoticeBox tone="warn">Next run will not start: {status.blockedReason}</NoticeBox>
            )}
            {status?.lastError && <NoticeBox tone="bad">Last run failed: {status.lastError}</NoticeBox>}
            <AgentPicker
              agents={agentsOfConfig(config)}
              value={config.autopilotAgentId}
              onChange={pickAgent}
              hint="Its guide shapes each run and its rules bind every order, exactly as when it is connected from Claude, Cursor or Codex."
            />
            <MissionField stored={config.autopilotMission} onChange={change} />
          </div>
          <div className="tavrek-autopilot-limits">
            <SettingsGrid settings={limitSettings(status?.today)} config={config} write={write} />
          </div>
          {status?.tokenAccounting && (
            <p className="tavrek-card-foot">
              Token counts on this provider: {endSentence(status.tokenAccounting)} A turn that reports no
              usage is counted as an estimate, never as zero.
            </p>
          )}
        </Card>
        {runs.length > 0 && <RunHistory runs={runs} asOf={asOf} />}
      </div>
      {question}
      {isQuickStartOpen && <QuickStartModal onDone={closeQuickStart} onClose={closeQuickStart} />}
    </Section>
  );
});

/**
 * Shown only while Autopilot is off. Once it is on, a smaller button in the card's head opens the
 * same setup.
 */
function SetupInvitation({ onOpen }: { onOpen: () => void }) {
  return (
    <Card className="tavrek-autopilot-invitation">
      <div>
        <b>No agent app? Let the app run one. Set it up in a few steps.</b>
        <p className="tavrek-hint">
          Pick an AI, add its key (or use a free local one), choose a mission and a budget. The setup starts
          it on paper: real Polymarket order books, imaginary money.
        </p>
      </div>
      <GlassButton variant="primary" icon={WandSparkles} onClick={onOpen}>
        Quick setup
      </GlassButton>
    </Card>
  );
}

/**
 * The null status becomes an empty object, so each field is undefined and the lines fall back to
 * the missing mark and "Not scheduled". A run that reports no step yet reads "step 0".
 */
function StatusLines({ status, onOpenSettings }: AutopilotSectionProps & { status: AutopilotStatus | null }) {
  const { model, provider, providerLabel, running, step, enabled, nextRunAt, toolCount } = status ?? {};
  // Both are needed: a next time left in the status while Autopilot is disabled must not look like
  // a planned run.
  const schedule = enabled && nextRunAt ? `Next run ${formatTime(nextRunAt)}` : "Not scheduled";
  return (
    <div className="tavrek-hint">
      <p>
        Model: <span className="tavrek-ink">{model || missingMark}</span> (
        {providerLabel || provider || missingMark},{" "}
        {onOpenSettings ? (
          <button type="button" className="tavrek-link" onClick={onOpenSettings}>
            set in Settings
          </button>
        ) : (
          "set in Settings"
        )}
        )
      </p>
      <p>
        {running ? <span className="tavrek-accent">Running — step {step ?? 0}</span> : schedule}
        {!isMissing(toolCount) && ` · ${toolCount} tools available`}
      </p>
    </div>
  );
}

/**
 * Keeps the typed text locally and saves it on blur, and only if it differs from the stored
 * mission, so clicking in and out writes nothing. The draft remembers which stored mission it was
 * started from.
 */
function MissionField({ stored, onChange }: { stored: string; onChange: (patch: ConfigPatch) => void }) {
  const [draft, setDraft] = useState({ stored, text: stored });
  // Setting state during render makes React render again before it paints, so the outdated text
  // does not flash up as it would with an effect. The new draft carries the new `stored`, which
  // makes the condition false and ends the loop. If "Old" is stored and "Typed" is in the field, a
  // stored change to "New" replaces "Typed", while changes to other settings leave it alone.
  if (draft.stored !== stored) setDraft({ stored, text: stored });
  return (
    <FormField
      label="Mission"
      hint="Standing instructions for every run. Saved when you click away. Blank uses the default above."
    >
      <TextArea
        rows={3}
        maxLength={missionMaxChars}
        placeholder={missionPlaceholder}
        value={draft.text}
        onChange={(text) => setDraft({ stored, text: text.slice(0, missionMaxChars) })}
        onBlur={() => draft.text !== stored && onChange({ autopilotMission: draft.text })}
      />
    </FormField>
  );
}
