import { Trash2 } from "lucide-react";
import { standingTraits } from "#model/engine/standingTraits";
import type { StandingInstruction } from "#model/engine/terminalOrders";
import { CONFIG_PENDING_TEXT } from "#model/texts/configPendingText";
import { standingKindLabels } from "#model/texts/standingKinds";
import { joinClasses } from "#ui/glass/joinClasses";
import { formatCentsExact, formatContracts, formatDateTime, isMissing } from "#ui/kit/formatters";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { SpendingButton, SpendingIconButton } from "#ui/kit/spending/SpendingButton";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { useUntilReread } from "#ui/kit/useUntilReread";
import { useIsConfigPending, useIsConfigUnconfirmed, useIsPaper } from "#ui/shell/store/useConfig";
import { useIsOld } from "#ui/shell/store/useEngineData";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { changeStanding } from "../../orderRequests";
import { usePortfolio } from "../../usePortfolio";
import { warnIfDue } from "../../warnIfDue";
import { EmptyList } from "../EmptyList";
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
      {instructions.data?.length ? (
        <InstructionRows
          instructions={instructions.data}
          askedAt={instructions.askedAt ?? undefined}
          {...actions}
        />
      ) : (
        <EmptyList
          list={instructions}
          title="Nothing standing"
          description="Add a stop, take-profit or alert from a market's order ticket."
        />
      )}
    </>
  );
}

interface InstructionRowsProps extends Pick<StandingListProps, "onOpen" | "onRefresh"> {
  instructions: StandingInstruction[];
  askedAt: number | undefined;
}

const notHeldText =
  "You hold none of these contracts. If you buy some, this sells them as soon as the price is past its trigger.";

/** Enough for a round of the wallet's prices with an engine that takes some seconds. */
const MAX_PRICE_AGE_MS = 20_000;

function InstructionRows({ instructions, ...actions }: InstructionRowsProps) {
  const { rows, isGone, pointerProps } = useStableOrder(instructions, ({ id }) => id);
  const isPaper = useIsPaper();
  const wallet = usePortfolio(isPaper ? "paper" : "wallet");
  const portfolio = wallet.data;
  const isKnown = !useIsOld(wallet, MAX_PRICE_AGE_MS) && portfolio?.walletReadable;
  /** What to know before it is armed. One of the other mode sells nothing yet. */
  const warn = (instruction: StandingInstruction) => {
    const { conditionId, side, firedAt, paper = isPaper } = instruction;
    if (firedAt || paper !== isPaper) return null;
    const held = portfolio?.positions?.find((held) => held.conditionId === conditionId && held.side === side);
    if (isKnown && !held) return standingTraits[instruction.kind]?.sells ? notHeldText : null;
    return warnIfDue(instruction, isKnown ? held?.markCents : null);
  };
  return (
    <ul className="tavrek-entries" {...pointerProps}>
      {rows.map((instruction) => (
        <InstructionRow
          key={instruction.id}
          instruction={instruction}
          armingWarning={warn(instruction)}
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
  armingWarning: string | null;
  isGone: boolean;
}

function InstructionRow(props: InstructionRowProps) {
  const { instruction, askedAt, armingWarning, isGone, onOpen, onRefresh } = props;
  const { id, firedAt } = instruction;
  const isPaper = useIsPaper();
  const isUnconfirmed = useIsConfigUnconfirmed();
  const note = instruction.note || describeOtherMode(instruction, isPaper, isUnconfirmed);
  const [armed, setArmed] = useUntilReread(instruction, instruction.armed, askedAt);
  const dueWarning = armed ? null : armingWarning;
  const arming = useInFlight<boolean>(`standing ${id}`, {
    onSettled({ status, detail = false }) {
      if (status === "ok") setArmed(detail);
      void onRefresh();
    },
  });
  // The way back from an arming that the engine is slow to answer.
  const deletion = useInFlight(`deleting standing ${id}`, { onSettled: onRefresh });
  const isDisabled = !useEngineRunning() || isGone || deletion.pending !== null;
  const isBlocked = useIsConfigPending() && !armed;
  const toggle = async () => {
    // Only what arms holds for the mode that is shown.
    const mode = armed ? undefined : isPaper;
    return { ...(await changeStanding({ action: "arm", id, armed: !armed }, "", mode)), detail: !armed };
  };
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
          title={isBlocked ? CONFIG_PENDING_TEXT : undefined}
          effect={dueWarning ?? undefined}
          disabled={isDisabled || isBlocked || arming.pending !== null}
          onClick={() => arming.send(CHANGE_SUMMARY, toggle)}
        >
          {armed ? "Disarm" : "Re-arm"}
        </SpendingButton>
      )}
      <SpendingIconButton
        icon={Trash2}
        label="Delete this instruction"
        disabled={isDisabled}
        onClick={() => deletion.send(CHANGE_SUMMARY, () => changeStanding({ action: "cancel", id }))}
      />
    </li>
  );
}

/** A stop guards the contracts of one mode; it would seem to guard those of the other. Not every engine says so. */
function describeOtherMode(
  instruction: StandingInstruction,
  isPaper: boolean,
  isUnconfirmed: boolean,
): string | null {
  const { paper = isPaper, size, firedAt } = instruction;
  if (paper === isPaper || isMissing(size) || firedAt) return null;
  if (paper) return "It guards paper contracts, and sells nothing while the app is Live.";
  return isUnconfirmed
    ? "It guards contracts in your wallet, and may sell them: the engine still follows older settings."
    : "It guards contracts in your wallet, and sells nothing while the app is in Paper.";
}

/** Stop loss · NO at 35¢ · 12 contracts */
export function describeInstruction(instruction: StandingInstruction): string {
  const { kind, side, triggerCents, size, firedAt } = instruction;
  return [
    standingKindLabels[kind] ?? kind,
    `${side.toUpperCase()} at ${formatCentsExact(triggerCents)}`,
    ...(isMissing(size) ? [] : [`${formatContracts(size)} contracts`]),
    ...(firedAt ? [`fired ${formatDateTime(firedAt)}`] : []),
  ].join(" · ");
}
