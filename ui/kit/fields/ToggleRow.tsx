import { type MouseEvent, type PointerEvent, type ReactNode, useRef } from "react";
import { GlassSwitch } from "#ui/glass/GlassSwitch";
import { joinClasses } from "#ui/glass/joinClasses";
import { useGlassLive } from "#ui/glass/useGlassLive";
import { PlainSwitch } from "./PlainSwitch";

export interface ToggleRowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  description?: ReactNode;
  disabled?: boolean;
}

export function ToggleRow({ checked, onChange, label, description, disabled }: ToggleRowProps) {
  const isGlassLive = useGlassLive();
  const switchBox = useRef<HTMLSpanElement>(null);
  const isSwitchGesture = useRef(false);
  const textMarkedBefore = useRef("");

  const isOnSwitch = (event: MouseEvent) => switchBox.current?.contains(event.target as Node) ?? false;
  // A drag of the switch that ends beside it clicks the row as well, and must not toggle a second time.
  const recordPress = (event: PointerEvent) => {
    isSwitchGesture.current = isOnSwitch(event);
    textMarkedBefore.current = markedText();
  };
  const toggle = (event: MouseEvent) => {
    // Whoever marks the text with the pointer ends with a click too.
    const hasMarkedText = markedText() !== "" && markedText() !== textMarkedBefore.current;
    if (!disabled && !isSwitchGesture.current && !isOnSwitch(event) && !hasMarkedText) onChange(!checked);
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row widens the switch, which keyboards reach
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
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
