/*
 * Draws a switch as a checkbox with a glass lens for its thumb. `useSwitchLens` turns the props
 * into animated lens values, measured geometry and gesture handlers; the input passes its events
 * to those handlers, and a new state comes back through `checked`. The track exists twice: once as
 * plain content of the lens and once, scaled, as what the lens refracts. The fill follows the
 * thumb through a CSS variable that is written outside React's rendering.
 */
import { type CSSProperties, useLayoutEffect, useRef } from "react";
import "./GlassSwitch.css";
import { joinClasses } from "./joinClasses";
import { GlassLens } from "./lens/GlassLens";
import { GlassDiv } from "./motion/GlassDiv";
import type { GlassOptics } from "./optics/glassOptics";
import { type SwitchScheme, switchOptics } from "./switch/switchOptics";
import { useSwitchLens } from "./switch/useSwitchLens";
import { useKeptFocus } from "./useKeptFocus";

export interface GlassSwitchProps {
  checked?: boolean;
  onCheckedChange?: (checked: boolean) => void;
  disabled?: boolean;
  name?: string;
  value?: string;
  ariaLabel?: string;
  /** In px, like `height`. */
  width?: number;
  height?: number;
  /** Overrides the lens's default optics. */
  lens?: GlassOptics;
  /** Blur under the thumb at rest, in px. */
  tintBlur?: number;
  /** How far the thumb can be dragged past its ends, as a fraction of the width. */
  rubberOvershoot?: number;
  /** Pointer distance per px of that overshoot. */
  rubberDampening?: number;
  filterResolution?: number;
  /** Shows the thumb as if it were held. */
  forceExpanded?: boolean;
  onLensMapChange?: (url?: string) => void;
  scheme?: SwitchScheme;
  trackColor?: string;
  activeColor?: string;
  /** Color around the track, as the lens shows it. */
  surface?: string;
}

/**
 * Supplies the defaults of `trackColor` and `surface`. Defaults are evaluated from left to right,
 * so `scheme` has to stand before both in the parameter list.
 */
const schemeColors: Record<SwitchScheme, { surface: string; track: string }> = {
  dark: { surface: "#14161f", track: "#262a3a" },
  light: { surface: "#ffffff", track: "#e1dfdf" },
};

/** A controlled switch whose thumb is a lens over the track. It can be tapped, held or dragged. */
export function GlassSwitch({
  checked = false,
  onCheckedChange,
  disabled = false,
  name,
  value,
  ariaLabel,
  width = 74,
  height = 28,
  lens: opticsOverrides,
  tintBlur = 0,
  rubberOvershoot = 0.15,
  rubberDampening = 10,
  filterResolution = 1,
  forceExpanded = false,
  onLensMapChange,
  scheme = "dark",
  trackColor = schemeColors[scheme].track,
  activeColor = "#3b82f6",
  surface = schemeColors[scheme].surface,
}: GlassSwitchProps) {
  const { lens, geometry, gesture } = useSwitchLens({
    checked,
    disabled,
    onCheckedChange,
    width,
    height,
    tintBlur,
    rubberOvershoot,
    rubberDampening,
    forceExpanded,
  });

  const control = useRef<HTMLLabelElement>(null);
  // A layout effect, so the variable is set before the first paint and a switch that starts on
  // doesn't flash as off.
  useLayoutEffect(() => {
    const fillTrack = () => {
      // A switch too narrow for its thumb to travel counts as off instead of dividing by zero.
      // With a travel of 24, a thumb at 6 gives 0.25.
      const progress = geometry.travel > 0 ? lens.thumbX.get() / geometry.travel : 0;
      // The thumb can be dragged past its ends while the fill can't: 35.1 of 24 px would be about
      // 1.46 and is cut to 1, and a negative position to 0.
      control.current?.style.setProperty("--switch-progress", String(Math.min(1, Math.max(0, progress))));
    };
    // The listener hears only later changes, so the present position is written once by hand. This
    // also covers a new geometry under a thumb that hasn't moved.
    fillTrack();
    return lens.thumbX.on("change", fillTrack);
  }, [lens, geometry]);

  // The canvas reaches past the switch by `margin` on every side, and the tracks inside are inset
  // by the same amount to lie on the switch again. At 74 × 28 with a margin of 25 it measures 124
  // × 78. The refracted track, 21 px high, starts at 25 + 3.5 = 28.5 px from the top.
  const { margin, refractedHeight } = geometry;
  // The cast is needed because React's style type doesn't know custom properties.
  const colors = { "--switch-track": trackColor, "--switch-active": activeColor } as CSSProperties;
  return (
    <label
      ref={control}
      className={joinClasses("glass-switch", disabled && "is-disabled")}
      style={{ ...colors, width, height }}
    >
      <input
        type="checkbox"
        role="switch"
        aria-label={ariaLabel}
        name={name}
        value={value}
        checked={checked}
        aria-checked={checked}
        {...useKeptFocus(disabled)}
        onPointerDown={gesture.down}
        onPointerMove={gesture.move}
        onPointerUp={gesture.up}
        onPointerCancel={gesture.cancel}
        onClick={gesture.click}
        onChange={(event) => gesture.toggle(event.target.checked)}
        onKeyDown={(event) => {
          // Browsers toggle a checkbox with Space but not with Enter, so only Enter is handled
          // here.
          if (event.key !== "Enter") return;
          // Comes before the check for repeats, so that a held Enter can't submit a surrounding
          // form either.
          event.preventDefault();
          if (!event.repeat) gesture.toggle(!checked);
        }}
      />
      <GlassLens
        className="glass-switch-canvas"
        style={{ inset: -margin }}
        size={{ width: width + 2 * margin, height: height + 2 * margin }}
        lens={switchOptics(scheme, opticsOverrides)}
        values={{
          x: lens.centreX,
          y: 0.5,
          lensW: lens.lensHalfWidth,
          lensH: lens.lensHalfHeight,
          borderRadius: lens.radius,
          tintOpacity: lens.tintOpacity,
          tintBlur: lens.tintBlur,
          shadowOpacity: lens.shadowOpacity,
          restShadowOpacity: lens.restShadowOpacity,
          edgeBias: lens.edgeBias,
        }}
        tintColor="white"
        filterResolution={filterResolution}
        onLensMapChange={onLensMapChange}
        refractionBackground={surface}
        refractionTarget={
          <GlassDiv
            className="glass-switch-track"
            scaleX={lens.trackScaleX}
            scaleY={lens.trackScaleY}
            style={{
              inset: `${margin + (height - refractedHeight) / 2}px ${margin}px`,
              borderRadius: refractedHeight / 2,
            }}
          />
        }
      >
        <div className="glass-switch-track" style={{ inset: margin, borderRadius: height / 2 }} />
      </GlassLens>
    </label>
  );
}
