import type { DeletedRows } from "#model/engine/ledger";
import type { ResultEnvelope } from "#model/results/resultEnvelope";
import { useInFlight } from "#ui/kit/spending/inFlight";
import type { Outcome } from "#ui/kit/spending/outcome";
import { friendlyError } from "#ui/kit/toasts/friendlyError";

type Reply = ResultEnvelope<DeletedRows>;

export interface Deletion {
  /** What is deleted, as a sentence. */
  summary: string;
  request(): Promise<Reply>;
  success(reply: Extract<Reply, { ok: true }>): string;
  /** For a refusal that brings no message. */
  refusal: string;
}

/** Deletes trading records, once at a time even if the user leaves the page and comes back. */
export function useDeletion({ summary, request, success, refusal }: Deletion) {
  const { pending, send } = useInFlight(summary, { whereToLook: "Bot positions" });
  const readReply = (reply: Reply): Outcome =>
    reply.ok
      ? { status: "ok", message: success(reply) }
      : { status: "refused", message: friendlyError(reply, refusal) };
  return { isBusy: pending !== null, run: () => send(summary, () => request().then(readReply)) };
}
