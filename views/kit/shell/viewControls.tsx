/*
 * Draws the shell's small controls: mode buttons, the frame-rate readout and the overlay of
 * walking keys. The buttons hold no state; they show the flags of the `LiveView` they are given
 * and call its setters, and the new flag comes back with the next render. The readout and the
 * overlay keep local state driven by timers, which their effects clear.
 */
import { Footprints, type LucideIcon, Route, Volume2, VolumeX } from "lucide-react";
import { Fragment, type ReactNode, useEffect, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import type { LiveViewController, LiveViewOptions } from "../liveView";
import type { LiveView } from "./useLiveView";

const FPS_READOUT_MS = 500;
const WALK_OVERLAY_MS = 5000;
const FIRST_WALK_KEYS = "Click to look · WASD move · ← → turn · E talk or play";
const LAST_WALK_KEYS = "Shift run · wheel zoom · EXIT door or Esc to leave";
const MUSIC_CREDIT = "Tavrek Wendrel, composed for this application, CC BY 4.0";

interface ShellButtonProps {
  icon: LucideIcon;
  title: string;
  /** Left out for a button that is no switch. */
  isActive?: boolean;
  disabled?: boolean;
  onClick: () => void;
  children?: ReactNode;
}

interface TourButtonProps extends Pick<LiveViewOptions, "tourLabel" | "tourTitle"> {
  view: LiveView;
}

export function ShellButton({ isActive, ...props }: ShellButtonProps) {
  // An undefined `isActive` leaves `aria-pressed` out, so a plain button isn't announced as a
  // toggle, whereas false is announced as not pressed. `props` comes last and would override the
  // settings above it.
  return (
    <GlassButton
      isSmall
      live={false}
      variant={isActive ? "active" : "default"}
      aria-pressed={isActive}
      // A click leaves the focus where it is, since the keys go on to steer the scene.
      onMouseDown={(event) => event.preventDefault()}
      {...props}
    />
  );
}

/** Walk, sound and tour, as far as the view has them. */
export function ModeButtons(props: TourButtonProps) {
  return (
    <>
      <WalkButton {...props.view} />
      <SoundButton {...props.view} />
      <TourButton {...props} />
    </>
  );
}

function WalkButton({ controller, isWalking, setWalking }: LiveView) {
  if (!controller?.setWalk) return null;
  return (
    <ShellButton
      icon={Footprints}
      title="Walk it in first person: WASD to move, mouse or ← → to look, E to talk to the crew or play a table, Shift to run, an EXIT door or Esc to stop"
      isActive={isWalking}
      onClick={() => setWalking(!isWalking)}
    >
      Walk
    </ShellButton>
  );
}

function SoundButton({ isMuted, setMuted }: LiveView) {
  // Compared with null, since false means that the sound is on and the button is needed.
  if (isMuted === null) return null;
  return (
    <ShellButton
      icon={isMuted ? VolumeX : Volume2}
      title={`${isMuted ? "Sound off" : "Sound on"} (M) · music by ${MUSIC_CREDIT}`}
      isActive={!isMuted}
      onClick={() => setMuted(!isMuted)}
    />
  );
}

function TourButton({ view: { isTouring, setTouring }, tourLabel, tourTitle }: TourButtonProps) {
  return (
    <ShellButton icon={Route} title={tourTitle} isActive={isTouring} onClick={() => setTouring(!isTouring)}>
      {tourLabel}
    </ShellButton>
  );
}

export function FpsReadout({ controller }: { controller: LiveViewController | null }) {
  const [fps, setFps] = useState(0);
  useEffect(() => {
    // The loop's `fps` is a plain field that triggers no render, so it is polled. Setting an
    // unchanged number doesn't render again.
    const timer = setInterval(() => setFps(controller?.fps ?? 0), FPS_READOUT_MS);
    return () => clearInterval(timer);
  }, [controller]);
  return `${fps} fps`;
}

/** Explains the keys for the first seconds of a walk. */
export function WalkKeysOverlay({ isWalking, walkKeys }: { isWalking: boolean; walkKeys?: string }) {
  const [isShown, setShown] = useState(false);
  // Stopping after 2 s hides the keys at once and clears the timer, so a walk begun right after
  // gets its full 5 s.
  useEffect(() => {
    setShown(isWalking);
    if (!isWalking) return;
    const timer = setTimeout(() => setShown(false), WALK_OVERLAY_MS);
    return () => clearTimeout(timer);
  }, [isWalking]);

  const keys = `${FIRST_WALK_KEYS}${walkKeys ? ` · ${walkKeys}` : ""} · ${LAST_WALK_KEYS}`;
  // The split falls on the space after each dot and leaves the dot in place: "Click to look · WASD
  // move" gives "Click to look ·" and "WASD move". The space put back between spans lets lines
  // break there. The text serves as the React key, so no two pieces should be equal.
  return (
    <p className={joinClasses("live-view-keys", isShown && "is-shown")} aria-hidden={!isShown}>
      {keys.split(/(?<=·) /).map((key) => (
        <Fragment key={key}>
          <span>{key}</span>{" "}
        </Fragment>
      ))}
    </p>
  );
}
