import { type MouseEvent, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import { GlassButton, type GlassButtonProps } from "#ui/glass/GlassButton";

export interface SpendingButtonProps extends GlassButtonProps {
  /** False in Paper, and for what only takes something back. */
  mustWait: boolean;
  /** What a press costs or brings. */
  amountUsd: Maybe<number>;
}

/** Five looks make the half second that browsers' own permission prompts wait. */
const LOOKS = 5;
const LOOK_PERIOD_MS = 100;
const SLACK_PX = 8;
/** A market that moves a little must not hold up those who trade in it. */
const MAX_DRIFT = 0.1;

interface Sight {
  words: string | null;
  amountUsd: number;
  box: DOMRect;
}

/**
 * For what sends, sells or approves real money at once. It can be pressed once it has stood at its place, with its words,
 * for half a second: the press of a moment before was meant for what was there then.
 */
export function SpendingButton({
  mustWait,
  amountUsd,
  disabled = false,
  // Tab must not pass it over while it only waits.
  staysReachable = !disabled,
  ...button
}: SpendingButtonProps) {
  const element = useRef<HTMLButtonElement>(null);
  const firstSight = useRef<Sight>(null);
  const isPressedEarly = useRef(false);
  const [looks, setLooks] = useState(0);
  const isReady = !mustWait || looks >= LOOKS;

  /** Whether it still is as it was first seen. If not, its half second begins anew. */
  const look = (): boolean => {
    if (!mustWait || !element.current) {
      firstSight.current = null;
      return true;
    }
    const { textContent: words } = element.current;
    const now = { words, amountUsd: amountUsd ?? 0, box: element.current.getBoundingClientRect() };
    if (firstSight.current && stands(element.current, firstSight.current, now)) return true;
    firstSight.current = now;
    // What takes no room can't come under a pointer.
    setLooks(now.box.width === 0 ? LOOKS : 0);
    return false;
  };
  // Other words count from the moment in which they are drawn.
  useLayoutEffect(() => void look());
  const lookAgain = useEffectEvent(() => {
    if (look()) setLooks((count) => Math.min(count + 1, LOOKS));
  });
  useEffect(() => {
    const timer = setInterval(lookAgain, LOOK_PERIOD_MS);
    return () => clearInterval(timer);
  }, []);

  const refuseEarly = (event: MouseEvent) => {
    const isByPointer = event.detail > 0;
    if (look() && !(isByPointer && isPressedEarly.current)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <GlassButton
      {...button}
      ref={element}
      disabled={disabled || !isReady}
      staysReachable={staysReachable}
      onPointerDown={() => {
        isPressedEarly.current = !isReady;
      }}
      onClickCapture={refuseEarly}
    />
  );
}

function stands(button: HTMLButtonElement, before: Sight, { words, amountUsd, box }: Sight): boolean {
  const drift = Math.abs(amountUsd - before.amountUsd);
  if (words !== before.words || drift > before.amountUsd * MAX_DRIFT) return false;
  // Keys press what has the focus, wherever that lies.
  if (button.matches(":focus-visible") || box.width === 0) return true;
  const middle = document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
  const isInFront = document.hasFocus() && button.contains(middle);
  return isInFront && Math.hypot(box.x - before.box.x, box.y - before.box.y) < SLACK_PX;
}
