/*
 * Polls the engine for the state of the chat bots and spreads the answer over one card per bot and
 * the command log. Switches and the order cap go the other way: the change is stored in the
 * settings, the engine is told to sync, and the status is read again. The bots, chat orders and
 * log are shown only while the master switch is on. Switching chat on from a state where it was
 * off also withdraws a stored permission to trade.
 */
import { Send } from "lucide-react";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { isChatOn } from "#model/config/isChatOn";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import type { ConfigChange } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { CommitInput } from "#ui/kit/fields/CommitInput";
import { SettingField } from "#ui/kit/fields/FormField";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { isPositive } from "#ui/kit/formatters";
import { InfoTile } from "#ui/kit/InfoTile";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { ChatBotCard } from "./ChatBotCard";
import { CommandLogPanel } from "./CommandLogPanel";
import { chatBotSetups } from "./chatBotSetups";
import "./remote.css";

const POLL_MS = 6000;

const cautions = [
  {
    title: "Your figures leave this machine",
    body: "With a chat bot, your positions and P&L travel to the chat service's servers. That is why both bots start switched off. Everything else stays on this machine.",
  },
  {
    title: "Only paired accounts get an answer",
    body: "A message from anyone else is dropped before it is read, and logged. What protects you is the list of paired ids, not the bot token.",
  },
  {
    title: "The token is stored like your wallet key",
    body: "It is encrypted at rest, never written to settings.json and never sent back to this screen.",
  },
];

/** Sets up the user's own chat bots, which the engine runs. */
export function RemoteControlPage() {
  const config = useConfig();
  const refresh = useApp(({ refresh }) => refresh);
  const isRunning = useBackendRunning();
  const change = useConfigChange();
  // The bot cards get current, which is gone when the engine stops, so they claim nothing about
  // accounts then. The log gets last, which outlives the engine and is shown with its time. A
  // failed poll by itself leaves the cards as they were.
  const remote = useEngineData(["remoteStatus"], () => tavrek.remote.status(), { everyMs: POLL_MS });
  const { current: status, invalidate } = remote;

  // The order matters. sync has to find the new setting stored, and only a status asked after it
  // shows what came of the change, even if an older poll is still under way. A change that wasn't
  // made ends here, with nothing to sync. A failed sync is swallowed so that the status is still
  // read, and the page then shows the state as the engine reports it.
  const update = async (patch: ConfigChange) => {
    if (!(await change(patch))) return;
    await refresh.state();
    await tavrek.remote.sync().catch(() => null);
    await invalidate();
  };
  /** Whoever switches chat on again may have forgotten that it was allowed to trade. */
  const switchChat = (patch: ConfigPatch) =>
    update((newest) => {
      // True only if trading is still allowed, chat is off, and the patch turns something on. With
      // trading stored as true, switching the master off changes nothing else; switching it on
      // again sends remoteEnabled true together with remoteTradingEnabled false. Adding a second
      // bot while chat is already on leaves the permission alone.
      const isForgotten =
        newest.remoteTradingEnabled && !isChatOn(newest) && Object.values(patch).includes(true);
      return isForgotten ? { ...patch, remoteTradingEnabled: false } : patch;
    });

  return (
    <PageFrame
      title="Remote control"
      subtitle="Leave the app running on this PC and check on it — or react to it — from your phone."
      problem={config.remoteEnabled ? remote.error : null}
      actions={<TestMessageButton />}
    >
      <Section title="Before you turn this on">
        <Card className="tavrek-remote-master">
          <div className="tavrek-thirds">
            {cautions.map((caution) => (
              <InfoTile key={caution.title} {...caution} />
            ))}
          </div>
          <ToggleRow
            label="Enable remote control"
            description="Master switch. Nothing connects until you also enable a platform below and pair an account."
            checked={config.remoteEnabled}
            onChange={(remoteEnabled) => switchChat({ remoteEnabled })}
          />
          {config.remoteEnabled && !isRunning && (
            <NoticeBox tone="bad">
              The trading engine is not running, so no bot answers. Stored tokens and paired accounts show
              again when it is back.
            </NoticeBox>
          )}
        </Card>
      </Section>
      {config.remoteEnabled && (
        <>
          {chatBotSetups.map(({ switchKey, ...setup }) => (
            <ChatBotCard
              key={setup.platform}
              {...setup}
              status={status}
              enabled={config[switchKey]}
              onToggle={(isOn) => switchChat({ [switchKey]: isOn })}
              onChanged={invalidate}
            />
          ))}
          <ChatOrdersSection config={config} update={update} />
          <CommandLogPanel rows={remote.last?.audit ?? null} asOf={remote.asOf} error={remote.error} />
        </>
      )}
    </PageFrame>
  );
}

function TestMessageButton() {
  const toast = useToast();
  const { isBusy, run } = useAction();
  // The engine's own message is preferred for success and failure alike; the fixed texts stand in
  // when it is empty.
  const send = async () => {
    const { sent, message } = await tavrek.remote.test();
    if (isPositive(sent)) toast.success(message || "Test message sent.");
    else toast.error(message || "No test message was sent.");
  };
  return (
    <GlassButton
      icon={isBusy ? undefined : Send}
      isBusy={isBusy}
      onClick={() => run(send)}
      {...ignoreRepeats}
    >
      Send test message
    </GlassButton>
  );
}

/**
 * Gets update rather than switchChat, so the permission and the cap are stored just as the user
 * gives them.
 */
function ChatOrdersSection({ config, update }: { config: AppConfig; update: (patch: ConfigPatch) => void }) {
  // "abc" becomes NaN, and NaN >= 0 is false, so it is dropped along with negative numbers such as
  // -5. "12.5" is stored as 12.5, and 0 is let through because it means no cap.
  const commitCap = (text: string) => {
    const remoteMaxOrderUsd = Number(text);
    if (remoteMaxOrderUsd >= 0) update({ remoteMaxOrderUsd });
  };
  return (
    <Section title="Placing orders from chat">
      <Card className={joinClasses("tavrek-chat-orders", config.remoteTradingEnabled && "is-armed")}>
        <NoticeBox tone="warn">
          This goes further than reading: with it on, anyone holding your unlocked phone can spend your
          balance. It is a separate switch and never turns on with the master switch. A paired phone can
          always resume engines.
        </NoticeBox>
        <ToggleRow
          label="Allow /buy and /sell from chat"
          description="Every order is previewed first and needs a fresh /confirm within 90 seconds. It still obeys your live-trading switch and paper mode."
          checked={config.remoteTradingEnabled}
          onChange={(remoteTradingEnabled) => update({ remoteTradingEnabled })}
        />
        {config.remoteTradingEnabled && (
          <div className="tavrek-knobs">
            <SettingField
              label="Maximum size for one chat-placed order (USD)"
              hint="Enforced in the backend, not in the chat. 0 means no cap."
            >
              <CommitInput type="number" min={0} value={config.remoteMaxOrderUsd} onCommit={commitCap} />
            </SettingField>
          </div>
        )}
      </Card>
    </Section>
  );
}
