/*
 * Shows standing instructions with controls to arm, disarm and delete them, and turns an
 * instruction into a line of text. The list joins each instruction with the mark price of the
 * matching holding, which the row uses to warn before a re-arm. Each row sends its changes through
 * two separate in-flight trackers, one for arming and one for deletion, and both ask for a refresh
 * once they settle. Between the answer and the new reading, the row shows the answer it has just
 * received.
 */
import { Trash2 } from "lucide-react";
import { useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { standingKindLabels } from "#model/texts/standingKinds";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatCentsExact, formatContracts, formatDateTime, isMissing } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { discardRepeatedInput, ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { changeStanding } from "../../orderRequests";
import { usePortfolio } from "../../usePortfolio";
import { warnIfDue } from "../../warnIfDue";
import { MarketTitle } from "../MarketTitle";
import type { Reading } from "../useTrackData";

export interface StandingListProps {
  instructions: Reading<StandingInstruction[]>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/** The user's stops, take-profits and alerts. */
export function StandingList({ instructions, ...actions }: StandingListProps) {
  return (
    <>
      <p className="tavrek-tabnote tavrek-hint">
        This is the one thing on this page that acts without a click. Every pending instruction is listed here
        and can be cancelled here, and each one passes exactly the checks a manual order does. Triggers are in
        probability points, not percentages.
      </p>
      {instructions.last?.length ? (
        <InstructionRows instructions={instructions.last} {...actions} />
      ) : (
        <EmptyList
          isLoaded={instructions.last !== null}
          error={instructions.error}
          title="Nothing standing"
          description="Add a stop, take-profit or alert from a market's order ticket."
        />
      )}
    </>
  );
}

interface InstructionRowsProps extends Pick<StandingListProps, "onOpen" | "onRefresh"> {
  instructions: StandingInstruction[];
}

function InstructionRows({ instructions, ...actions }: InstructionRowsProps) {
  // Rows are drawn from the hook's list and not from instructions, as it can still hold a row that
  // isGone reports as gone.
  const { rows, isGone, pointerProps } = useStableOrder(instructions, ({ id }) => id);
  const isPaper = useIsPaper();
  // The prices come from the portfolio of the mode that is shown, paper or wallet.
  const { last: portfolio } = usePortfolio(isPaper ? "paper" : "wallet");
  // Market and side must both match, since YES and NO of one market have different marks. The
  // result is undefined while the portfolio is unread or when the position is not held.
  const findPrice = ({ conditionId, side }: StandingInstruction) =>
    portfolio?.positions?.find((held) => held.conditionId === conditionId && held.side === side)?.markCents;
  return (
    <ul className="tavrek-entries" {...pointerProps}>
      {rows.map((instruction) => (
        <InstructionRow
          key={instruction.id}
          instruction={instruction}
          priceCents={findPrice(instruction)}
          isGone={isGone(instruction)}
          {...actions}
        />
      ))}
    </ul>
  );
}

const CHANGE_SUMMARY = "Changing an instruction.";

interface InstructionRowProps extends Omit<InstructionRowsProps, "instructions"> {
  instruction: StandingInstruction;
  /** Of contracts that are held. */
  priceCents: Maybe<number>;
  isGone: boolean;
}

function InstructionRow(props: InstructionRowProps) {
  const { instruction, priceCents, isGone, onOpen, onRefresh } = props;
  const isPaper = useIsPaper();
  // An instruction without a paper flag counts as one of the mode that is shown. The default
  // applies to undefined alone, not to null.
  const { id, firedAt, note, paper = isPaper } = instruction;
  // Until the list is read again, the answer to the last press counts: what was just armed can be disarmed at once.
  const [answer, setAnswer] = useState({ instruction, isArmed: instruction.armed });
  // The comparison is by object identity, so a new reading that brings a new object drops the
  // answer without any reset. After disarming an armed instruction, isArmed is false and the
  // button says Re-arm, although instruction.armed is still true.
  const armed = answer.instruction === instruction ? answer.isArmed : instruction.armed;
  // The warning is about what a press on Re-arm could set off. An instruction that is armed
  // already, has fired or belongs to the other mode gets none.
  const canFire = !armed && !firedAt && paper === isPaper;
  const dueWarning = canFire && warnIfDue(instruction, priceCents);
  // This key differs from the one for deletion, so a pending arming is not taken for a pending
  // deletion.
  const arming = useInFlight<boolean>(`standing ${id}`, {
    // The detail is the armed state that toggle asked for. It is adopted on "ok" alone; after any
    // other status the row keeps what it showed, and the refresh follows in both cases.
    onSettled({ status, detail: isArmed = false }) {
      if (status === "ok") setAnswer({ instruction, isArmed });
      void onRefresh();
    },
  });
  // The way back from an arming that the engine is slow to answer.
  const deletion = useInFlight(`deleting standing ${id}`, { onSettled: onRefresh });
  // A pending arming is left out here and added on the arm button alone, which keeps Delete usable
  // in the meantime. The hook has to stay first in this expression: behind an || it would be
  // skipped on some renders, which React does not allow.
  const isDisabled = !useBackendRunning() || isGone || deletion.pending !== null;
  const toggle = async () => {
    // The rest of a double click would take it back.
    discardRepeatedInput();
    // Only what arms holds for the mode that is shown.
    const mode = armed ? undefined : isPaper;
    // The request and the detail both use armed as it was at the press. Disarming therefore sends
    // armed: false and reports false, even if the list changes while the request is under way.
    return { ...(await changeStanding({ action: "arm", id, armed: !armed }, "", mode)), detail: !armed };
  };
  // Once an instruction has fired, its arm button disappears and Delete remains. mustWait is set
  // for re-arming outside paper mode, so disarming is not held up by it.
  return (
    <li
      className={joinClasses(
        firedAt ? "is-fired" : armed ? "is-armed" : "is-disarmed",
        isGone && "tavrek-gone",
      )}
    >
      <div>
        <MarketTitle market={instruction} onOpen={onOpen} />
        <p>{describeInstruction(instruction)}</p>
        {note && <p className="tavrek-warn">{note}</p>}
        {dueWarning && <p className="tavrek-warn">{dueWarning}</p>}
      </div>
      {!firedAt && (
        <SpendingButton
          isSmall
          mustWait={!isPaper && !armed}
          amountUsd={null}
          disabled={isDisabled || arming.pending !== null}
          onClick={() => arming.send(CHANGE_SUMMARY, toggle)}
        >
          {armed ? "Disarm" : "Re-arm"}
        </SpendingButton>
      )}
      <IconButton
        icon={Trash2}
        label="Delete this instruction"
        disabled={isDisabled}
        onClick={() => deletion.send(CHANGE_SUMMARY, () => changeStanding({ action: "cancel", id }))}
        {...ignoreRepeats}
      />
    </li>
  );
}

/** Stop loss · NO at 35¢ · 12 contracts */
export function describeInstruction(instruction: StandingInstruction): string {
  // Optional parts are spread in from arrays, so a missing one leaves neither a gap nor a stray
  // separator. Without a size and before firing, two parts remain: "Stop loss · NO at 35¢".
  const { kind, side, triggerCents, size, firedAt } = instruction;
  return [
    standingKindLabels[kind] ?? kind,
    `${side.toUpperCase()} at ${formatCentsExact(triggerCents)}`,
    ...(isMissing(size) ? [] : [`${formatContracts(size)} contracts`]),
    ...(firedAt ? [`fired ${formatDateTime(firedAt)}`] : []),
  ].join(" · ");
}
