/*
 * Shows the disclaimer with its checkboxes and tells the parent after each change whether all are
 * ticked. The ticks live here; the parent learns only the yes or no. With isAccepted the boxes are
 * drawn ticked and disabled, whatever the own state says.
 */
import { useState } from "react";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";

/**
 * The text is key and identity of its box, so no two may be equal. A further entry is required by
 * itself, since the check goes by the length of this list.
 */
const acknowledgements = [
  "I've read the disclaimer and accept the risks of auto-trading.",
  "I confirm I am legally eligible to use Polymarket in my jurisdiction and accept full responsibility for my trading.",
];

export interface DisclaimerProps {
  /** Accepted before: it is here to be read again. */
  isAccepted: boolean;
  /** Says whether everything is ticked. */
  onTick: (areAllTicked: boolean) => void;
}

export function Disclaimer({ isAccepted, onTick }: DisclaimerProps) {
  // Nothing is reported on mount, so the parent has to start out from "not all ticked".
  const [ticked, setTicked] = useState<readonly string[]>([]);

  const tick = (text: string, isTicked: boolean) => {
    const now = isTicked ? [...ticked, text] : ticked.filter((other) => other !== text);
    setTicked(now);
    // Uses the new list, as ticked still holds the old one until the next render: with the second
    // tick ticked has 1 entry and now has 2, which gives true.
    onTick(now.length === acknowledgements.length);
  };

  return (
    <>
      <p className="tavrek-dialog-text">
        <b>Disclaimer.</b> Tavrek Wendrel is provided as-is and free. Auto-trading involves risk, all profit
        and loss is your own, and nobody guarantees that you earn anything. You alone are responsible for
        following Polymarket's terms of service and the law where you live. An AI agent can be wrong with
        total confidence. Once the app is Live, the engines and any agent set live trade real money: start
        with a small balance that you can afford to lose.
      </p>
      {acknowledgements.map((text) => (
        <Acknowledgement
          key={text}
          checked={isAccepted || ticked.includes(text)}
          disabled={isAccepted}
          onChange={(isTicked) => tick(text, isTicked)}
        >
          {text}
        </Acknowledgement>
      ))}
      {isAccepted && (
        <p className="tavrek-hint">
          You accepted this when you set up the app. It stays accepted; it is here to re-read.
        </p>
      )}
    </>
  );
}
