import { type MouseEvent, type PointerEvent, type ReactNode, type Ref, useEffect, useRef } from "react";
import { GlassSwitch } from "#ui/glass/GlassSwitch";
import { joinClasses } from "#ui/glass/joinClasses";
import { useGlassLive } from "#ui/glass/useGlassLive";
import { PlainSwitch } from "./PlainSwitch";

/** Systems take presses that are further apart for two. */
const DOUBLE_CLICK_MS = 500;

export interface ToggleRowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  description?: ReactNode;
  disabled?: boolean;
  /** Whether a double click on the text leaves the change of its first press, since the value from before may spend. */
  keepsChange?: boolean;
  /** Whether a press on the text waits for another one, which takes its place: the change spends. */
  waitsForSecondPress?: boolean;
  ref?: Ref<HTMLDivElement>;
}

export function ToggleRow({
  checked,
  onChange,
  label,
  description,
  disabled,
  keepsChange,
  waitsForSecondPress,
  ref,
}: ToggleRowProps) {
  const isGlassLive = useGlassLive();
  const switchBox = useRef<HTMLSpanElement>(null);
  const isSwitchGesture = useRef(false);
  const textMarkedBefore = useRef("");
  const waitingPress = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(waitingPress.current), []);

  const isOnSwitch = ({ target }: Pick<Event, "target">) =>
    switchBox.current?.contains(target as Node) ?? false;
  // A drag of the switch that ends beside it clicks the row as well, and must not toggle a second time.
  const recordPress = (event: PointerEvent) => {
    clearTimeout(waitingPress.current);
    isSwitchGesture.current = isOnSwitch(event);
    textMarkedBefore.current = markedText();
  };
  const toggle = (event: MouseEvent) => {
    // Whoever marks the text with the pointer ends with a click too. A letter or two are marked by any hand in haste.
    const hasMarkedText = markedText().length > 2 && markedText() !== textMarkedBefore.current;
    const isRepeat = event.detail > 1;
    if (disabled || isSwitchGesture.current || isOnSwitch(event) || hasMarkedText || isRepeat) return;
    if (waitsForSecondPress) {
      waitingPress.current = setTimeout(onChange, DOUBLE_CLICK_MS, !checked);
      return;
    }
    onChange(!checked);
    if (keepsChange) return;
    // A double click marks a word. Its second press gives back the value from before, whatever the row shows by then.
    const giveBack = (press: globalThis.MouseEvent) => {
      if (press.detail > 1 && !isOnSwitch(press)) onChange(checked);
    };
    addEventListener("mousedown", giveBack, { capture: true, once: true });
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row widens the switch, which keyboards reach
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      ref={ref}
      className={joinClasses("tavrek-toggle", disabled && "is-disabled")}
      onPointerDown={recordPress}
      onClick={toggle}
    >
      <div>
        <b>{label}</b>
        {description && <p className="tavrek-hint">{description}</p>}
      </div>
      <span ref={switchBox} className="tavrek-toggle-switch">
        {isGlassLive ? (
          <GlassSwitch
            width={44}
            height={24}
            checked={checked}
            onCheckedChange={onChange}
            disabled={disabled}
            ariaLabel={label}
          />
        ) : (
          <PlainSwitch checked={checked} onChange={onChange} disabled={disabled} label={label} />
        )}
      </span>
    </div>
  );
}

function markedText(): string {
  return String(getSelection() ?? "");
}
