/*
 * Offers the choices for a take and shows the note on the last one. It keeps no state: the
 * settings come from the player, and a choice goes back up as a whole new settings object, which
 * the next render shows. What the platform can record is asked at each render and decides both the
 * checkbox and the wording of the button.
 */
import { Clapperboard, X } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Modal } from "#ui/kit/dialogs/Modal";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { type Choice, Choices } from "#ui/kit/fields/Choices";
import { FormField } from "#ui/kit/fields/FormField";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { pickRecorderFormat } from "./Recording";
import { type TrailerFormat, type TrailerLength, trailerFormats } from "./timeline";

export interface TrailerSettings {
  format: TrailerFormat;
  length: TrailerLength;
  /**
   * The user's wish, which may be true even where nothing can be recorded.
   */
  shouldRecord: boolean;
}

interface TrailerSetupProps {
  settings: TrailerSettings;
  /** What became of the last take. */
  note: string | null;
  onChange: (settings: TrailerSettings) => void;
  onRoll: () => void;
  onClose: () => void;
}

/**
 * Given to this dialog and to the player's layer, so both have one name for assistive technology.
 */
export const PLAYER_LABEL = "Agent Hub trailer";

/**
 * `as const` keeps the ids as literal types, which `change({ format })` needs.
 */
const formatChoices = (["reel", "landscape"] as const).map((id) => ({ id, label: trailerFormats[id].label }));
/**
 * The ids pick a plan and are not exact running times: 30 gives a film of 38.2 seconds, 60 one of
 * 64.6.
 */
const lengthChoices: Choice<TrailerLength>[] = [
  { id: 30, label: "30 seconds" },
  { id: 60, label: "60 seconds" },
];

export function TrailerSetup({ settings, note, onChange, onRoll, onClose }: TrailerSetupProps) {
  const recorderFormat = pickRecorderFormat();
  // With the wish true but no format, this is false: the box is unticked and the button says
  // "Roll", while the wish itself stays unchanged.
  const willRecord = settings.shouldRecord && recorderFormat !== undefined;
  // Keeps what the patch leaves out: `{ length: 60 }` on a recorded 30-second reel gives a
  // recorded 60-second reel.
  const change = (patch: Partial<TrailerSettings>) => onChange({ ...settings, ...patch });

  return (
    <Modal open label={PLAYER_LABEL} maxWidth={540} onClose={onClose}>
      <header className="tavrek-dialog-head">
        <Clapperboard className="tavrek-icon" aria-hidden />
        <h2>Trailer</h2>
        <IconButton icon={X} label="Close" onClick={onClose} />
      </header>
      <p className="tavrek-dialog-text">
        A planned film of the hub: the Casino, the Penthouse, High Stakes and the Race Track, each with its
        own camera moves, title cards and captions, from whatever the scenes are showing right now.
      </p>
      <div className="tavrek-stack trailer-options">
        <div className="tavrek-halves">
          <FormField label="Format" isGroup>
            <Choices
              choices={formatChoices}
              chosen={settings.format}
              onChoose={(format) => change({ format })}
            />
          </FormField>
          <FormField label="Length" isGroup>
            <Choices
              choices={lengthChoices}
              chosen={settings.length}
              onChoose={(length) => change({ length })}
            />
          </FormField>
        </div>
        <Acknowledgement
          checked={willRecord}
          disabled={!recorderFormat}
          onChange={(shouldRecord) => change({ shouldRecord })}
        >
          Record it to a video file ({recorderFormat?.ext.toUpperCase() ?? "not available in this build"})
        </Acknowledgement>
        <NoticeBox>{note}</NoticeBox>
      </div>
      <div className="tavrek-actions">
        <span className="tavrek-hint">Esc stops a take without saving it.</span>
        <GlassButton onClick={onClose}>Close</GlassButton>
        <GlassButton variant="primary" icon={willRecord ? undefined : Clapperboard} onClick={onRoll}>
          {willRecord && <i className="tavrek-dot is-loss" />}
          {willRecord ? "Roll and record" : "Roll"}
        </GlassButton>
      </div>
    </Modal>
  );
}
