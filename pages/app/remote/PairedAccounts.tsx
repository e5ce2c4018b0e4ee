/*
 * Lists the accounts paired with one bot and offers two ways to pair another: a generated code
 * that the user sends to the bot, and, where the platform allows it, a typed user id. The list
 * itself comes from the parent and is never edited here. Removing or adding an account calls the
 * engine and then onChanged, so that the parent reads the status again. Making a code pairs nobody
 * yet, so that part gets no onChanged, and a new account appears with a later status.
 */
import { KeyRound, ShieldCheck, Trash2 } from "lucide-react";
import { type FormEvent, useEffect, useState } from "react";
import type { ChatPlatform, PairedAccount, PairingCode } from "#model/engine/remote";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { CopyButton } from "#ui/kit/CopyButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { FieldRow } from "#ui/kit/fields/FormField";
import { isMissing } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { formatDate } from "#ui/kit/shortFormatters";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import type { ChatBotSetup } from "./chatBotSetups";

export interface PairedAccountsProps extends Pick<ChatBotSetup, "platform" | "pairHint" | "allowManualId"> {
  /** Null without an answer from a running engine. */
  paired: readonly PairedAccount[] | null;
  /**
   * Asks the owner of the list for a fresh one; this component keeps no copy that it could
   * correct.
   */
  onChanged: () => void;
}

/** The chat accounts that a bot answers, and the ways to add one. */
export function PairedAccounts({
  platform,
  pairHint,
  allowManualId,
  paired,
  onChanged,
}: PairedAccountsProps) {
  const { run } = useAction();
  // isUrgent lets a second removal go out while the first is still unanswered. The void drops the
  // promise of onChanged, so the action doesn't wait for the reload.
  const unpair = (id: string) =>
    run(() => tavrek.remote.unpair(platform, id), { isUrgent: true, onSettled: () => void onChanged() });

  return (
    <div {...ignoreRepeats}>
      <h3>Paired accounts — the only ones this bot answers</h3>
      <p className="tavrek-hint">{pairHint}</p>
      {!paired?.length ? (
        <EmptyState
          description={
            paired
              ? "Nobody paired. The bot will refuse every command until you pair."
              : "Paired accounts show when the engine answers."
          }
        />
      ) : (
        <ul className="tavrek-box tavrek-rows">
          {paired.map(({ id, label, pairedAt }) => (
            <li key={id}>
              <ShieldCheck className="tavrek-icon tavrek-icon-sm tavrek-win" aria-hidden />
              <span className="tavrek-num tavrek-ink">{id}</span>
              <span className="is-grow">{label}</span>
              <span className="tavrek-hint">{formatDate(pairedAt)}</span>
              <IconButton
                icon={Trash2}
                label={`Remove ${id}`}
                title="Remove — this account can no longer command the app"
                isSmall
                onClick={() => unpair(id)}
              />
            </li>
          ))}
        </ul>
      )}
      <PairByCode platform={platform} />
      {allowManualId && <PairById platform={platform} onChanged={onChanged} />}
    </div>
  );
}

function PairByCode({ platform }: { platform: ChatPlatform }) {
  const toast = useToast();
  const { isBusy, run } = useAction();
  const [current, setCurrent] = useState<PairingCode | null>(null);
  // Null means a code without a known end, which stays on screen without a countdown; 0 means run
  // out, which hides it. The two must not be merged into one falsy check.
  const secondsLeft = useCountdown(current);

  // An empty code in the reply is the sign of failure. It also clears the code shown before, so
  // that no older one stays beside the error.
  const generate = async () => {
    const reply = await tavrek.remote.pairCode(platform);
    setCurrent(reply.code ? reply : null);
    if (!reply.code) toast.error("No pairing code was made. Check that the trading engine is running.");
  };

  return (
    <div className="tavrek-pairing">
      <GlassButton icon={isBusy ? undefined : KeyRound} isBusy={isBusy} onClick={() => run(generate)}>
        Generate pairing code
      </GlassButton>
      {current && secondsLeft !== 0 && (
        <>
          <output className="tavrek-num">{current.code}</output>
          <CopyButton text={current.code} label="Copy the pairing code" />
          <p className="tavrek-hint">
            send <span className="tavrek-num tavrek-ink">/pair {current.code}</span> to your bot
            {secondsLeft !== null && ` · ${secondsLeft}s`}
          </p>
        </>
      )}
    </div>
  );
}

/** The seconds for which a code is still valid; null when the engine named none. */
function useCountdown(code: PairingCode | null): number | null {
  // A tick remembers the code it was counted for, so that one left from an earlier code can be
  // told apart.
  const [tick, setTick] = useState<{ code: PairingCode; secondsLeft: number }>();

  useEffect(() => {
    if (!code || isMissing(code.ttlSec)) return;
    // By the clock: timers slow down while the user is in the chat app and this window is hidden.
    const endsAtMs = Date.now() + code.ttlSec * 1000;
    // Each tick works out the rest from endsAtMs instead of subtracting one. If a tick of a
    // 60-second code comes 45.2 seconds after the start, it shows 15, however many ticks were
    // skipped. A tick after the end is held at 0, and the timer then stops itself.
    const timer = setInterval(() => {
      const secondsLeft = Math.max(0, Math.round((endsAtMs - Date.now()) / 1000));
      setTick({ code, secondsLeft });
      if (secondsLeft === 0) clearInterval(timer);
    }, 1000);
    // Runs when another code arrives or the component goes, so two countdowns never write ticks
    // side by side.
    return () => clearInterval(timer);
  }, [code]);

  // Compared by object, not by text. If code 111 has reached 1 and 222 arrives with 3 seconds, the
  // stored tick still belongs to 111, so 3 is shown until the first tick for 222.
  return tick?.code === code ? tick.secondsLeft : (code?.ttlSec ?? null);
}

function PairById({ platform, onChanged }: Pick<PairedAccountsProps, "platform" | "onChanged">) {
  const toast = useToast();
  const { isBusy, run } = useAction();
  const [typed, setTyped] = useState("");
  const id = typed.trim();

  // Works on the id and typed text of the render in which it was started. On an error the text
  // stays in the field for correction, and the list isn't reloaded.
  const add = async () => {
    const { error } = await tavrek.remote.addPaired(platform, id);
    if (error) return toast.error(error);
    toast.success("Paired.");
    // The next id may have been typed meanwhile.
    setTyped((newest) => (newest === typed ? "" : newest));
    onChanged();
  };
  // Without preventDefault the browser would submit the form itself and load the page anew. An id
  // of nothing but spaces is trimmed to empty and not sent.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (id) void run(add);
  };

  return (
    <form onSubmit={submit}>
      <FieldRow>
        <input
          className="tavrek-input tavrek-num"
          aria-label="Discord user id"
          placeholder="…or paste your Discord user id"
          spellCheck={false}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
        <GlassButton type="submit" disabled={!id} isBusy={isBusy}>
          Add
        </GlassButton>
      </FieldRow>
    </form>
  );
}
