import { type MouseEvent, type RefObject, useLayoutEffect, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import { ignoreRepeats } from "../ignoreRepeats";
import { saysTheSame } from "./saysTheSame";
import { type PlaceWatch, watchPlace } from "./watchPlace";

export interface SpendingPress {
  disabled?: boolean;
  /** What a press would spend or bring, where the label doesn't say it. */
  amountUsd?: Maybe<number>;
  /** What it would do, where others can change that below the same label. */
  effect?: string;
}

interface SettlingOptions extends SpendingPress {
  /** Whether what appears now waits only once it has changed or moved. */
  readyAtFirst?: RefObject<boolean>;
}

export function useSettledPress<Button extends HTMLElement = HTMLButtonElement>({
  disabled = false,
  amountUsd,
  effect,
  readyAtFirst,
}: SettlingOptions) {
  const button = useRef<Button>(null);
  const watch = useRef<PlaceWatch>(null);
  const settledText = useRef("");
  const [hasSettled, setHasSettled] = useState(false);

  useLayoutEffect(() => {
    if (!button.current) return;
    watch.current = watchPlace(button.current, setHasSettled, readyAtFirst?.current);
    return watch.current.stop;
  }, [readyAtFirst]);
  useLayoutEffect(() => {
    const text = `${button.current?.textContent} ${amountUsd} ${effect}`;
    if (saysTheSame(settledText.current, text)) return;
    const hasJustAppeared = settledText.current === "";
    settledText.current = text;
    if (!hasJustAppeared) watch.current?.restart();
  });

  const refuseIfMoved = (event: MouseEvent) => {
    ignoreRepeats.onClickCapture(event);
    const isByPointer = event.detail > 0;
    if (!isByPointer || watch.current?.coversSince(event.clientX, event.clientY)) return;
    event.preventDefault();
    event.stopPropagation();
    watch.current?.restart();
  };
  return {
    ref: button,
    disabled: disabled || !hasSettled,
    // Tab must not pass it over for that second.
    staysReachable: !disabled,
    onKeyDownCapture: ignoreRepeats.onKeyDownCapture,
    onClickCapture: refuseIfMoved,
  };
}
