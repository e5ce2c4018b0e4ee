/*
 * Shows the state of one chat bot and lets the user store its token, manage its paired accounts
 * and switch it on. The status comes in from the page and is not kept here: after a token is saved
 * or removed, the card asks for a fresh one through `onChanged`. `BotToken` sends both kinds of
 * token request, and `PairedAccounts` gets the same callback.
 */
import { Trash2 } from "lucide-react";
import type { ChatBotStatus, RemoteStatus } from "#model/engine/remote";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { SecretForm } from "#ui/kit/fields/SecretForm";
import { ToggleRow } from "#ui/kit/fields/ToggleRow";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import type { ChatBotSetup } from "./chatBotSetups";
import { PairedAccounts } from "./PairedAccounts";

export interface ChatBotCardProps extends ChatBotSetup {
  /**
   * Null while there is no status to show. The card then reads "not connected" and offers no token
   * to remove.
   */
  status: RemoteStatus | null;
  /**
   * Held by the parent: the switch reports a wish through `onToggle` and moves when this prop
   * does.
   */
  enabled: boolean;
  onToggle: (isOn: boolean) => void;
  /** Asks the page to fetch the status again. */
  onChanged: () => void;
}

/** One chat platform: its token, its paired accounts and its connection. */
export function ChatBotCard({ status, enabled, onToggle, onChanged, ...setup }: ChatBotCardProps) {
  const { platform, title, setupSteps } = setup;
  const bot = status?.[platform];
  // `paired` keeps two cases apart: null without any status, and an empty list when there is a
  // status but it names no accounts.
  return (
    <Section title={title}>
      <Card className="tavrek-chat-bot">
        <header>
          <ol>
            {setupSteps.map((step) => (
              <li key={step}>{step}</li>
            ))}
          </ol>
          <div className="tavrek-chat-bot-state">
            <Pill tone={bot?.connected ? "win" : "dim"} large>
              {bot?.connected ? "connected" : "not connected"}
            </Pill>
            {bot?.botUsername && <span className="tavrek-hint tavrek-num">@{bot.botUsername}</span>}
          </div>
          <NoticeBox tone="warn">{bot?.lastError}</NoticeBox>
        </header>
        <div className="tavrek-chat-bot-columns">
          <BotToken {...setup} bot={bot} onChanged={onChanged} />
          <PairedAccounts {...setup} paired={status && (bot?.paired ?? [])} onChanged={onChanged} />
        </div>
        <ToggleRow
          label={`Connect the ${title} bot`}
          description="Starts the connection. Needs a token and at least one paired account to be useful."
          checked={enabled}
          onChange={onToggle}
        />
      </Card>
    </Section>
  );
}

interface BotTokenProps extends Pick<ChatBotCardProps, "platform" | "title" | "onChanged"> {
  bot: ChatBotStatus | undefined;
}

function BotToken({ platform, title, bot, onChanged }: BotTokenProps) {
  const toast = useToast();
  // Saving and removing share one action, so either disables the form. The key tells them apart,
  // so that only a save is shown as saving.
  const { isBusy, busyKey, run } = useAction<"save" | "remove">();

  // `clear` comes from the form and is run on success alone, so a refused token is not cleared by
  // this handler.
  const save = (token: string, clear: () => void) =>
    run(() => tavrek.remote.setToken(platform, token), {
      key: "save",
      onSuccess: clear,
      success: ({ message }) => message || "Token saved.",
      refusal: "The token was not saved.",
      // Asks for the status after a refusal too, not just after a success.
      onSettled: () => void onChanged(),
    });
  // Goes through the same host call as a save. The status fetched afterwards, not this handler,
  // takes away the masked token and the remove button.
  const remove = () =>
    run(() => tavrek.remote.setToken(platform, ""), {
      key: "remove",
      isUrgent: true,
      onSuccess: () => toast.info("Token cleared."),
      refusal: "The token was not removed.",
      onSettled: () => void onChanged(),
    });

  // The stored token appears solely in its masked form, and the field is for a new one.
  return (
    <div>
      <h3>
        Bot token {bot?.hasToken && <span className="tavrek-hint tavrek-num">stored {bot.tokenMasked}</span>}
      </h3>
      <PracticeNote>Don't paste a real token.</PracticeNote>
      <SecretForm
        label={`${title} bot token`}
        placeholder={bot?.hasToken ? "Paste a new token to replace it" : "Paste the bot token"}
        submitLabel="Verify & save"
        isSaving={busyKey === "save"}
        disabled={isBusy}
        onSave={save}
      >
        {bot?.hasToken && <IconButton icon={Trash2} label="Remove the stored token" onClick={remove} />}
      </SecretForm>
      <p className="tavrek-hint">
        Checked against {title} before it is stored, so a typo fails here rather than as a bot that never
        connects.
      </p>
    </div>
  );
}
