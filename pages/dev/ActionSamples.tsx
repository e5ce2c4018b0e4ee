/*
 * Shows buttons, pills and progress bars in their various states, for trying them out by hand. The
 * two actions wait on replies made up here, one a success and one a refusal, and pass through
 * `useAction` as real ones would. The file buttons and the large pill work at once, without a busy
 * state.
 */
import { Download, Upload } from "lucide-react";
import { failResult, okResult } from "#model/results/resultEnvelope";
import { GlassButton } from "#ui/glass/GlassButton";
import { CopyButton } from "#ui/kit/CopyButton";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { downloadFile, pickFile } from "#ui/kit/files";
import { Pill, PillButton, type PillTone } from "#ui/kit/Pill";
import { ProgressBar } from "#ui/kit/ProgressBar";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { Sample } from "./Sample";

const pillTones: PillTone[] = ["neutral", "win", "loss", "warn", "accent", "indigo", "sky", "dim"];

/**
 * Resolves with the given reply after 1.2 seconds, long enough to see the busy state; `setTimeout`
 * passes its third argument to `resolve`. The comma in `<Reply,>` keeps TSX from reading it as a
 * tag.
 */
const slowly = <Reply,>(reply: Reply) => new Promise<Reply>((resolve) => setTimeout(resolve, 1200, reply));

export function ActionSamples() {
  const toast = useToast();
  // `isBusy` disables both buttons while either action runs, whereas `busyKey` marks only the one
  // that was pressed.
  const { isBusy, busyKey, run } = useAction<"sync" | "cancel">();
  const [confirm, confirmDialog] = useConfirm();

  const sync = () => run(() => slowly(okResult()), { key: "sync", success: "Positions synced" });
  // Asks before `run`, so the buttons aren't busy while the dialog is open, and declining ends it
  // without a request.
  const cancelAll = async () => {
    const body = "Resting orders leave the book.\n\nPositions stay open.";
    if (!(await confirm({ title: "Cancel all open orders?", body, danger: true }))) return;
    // The promise resolves with a failed result instead of rejecting, which shows how a refusal is
    // reported. There is no `success` text, as this never succeeds.
    await run(() => slowly(failResult("The exchange refused.")), { key: "cancel" });
  };
  // Shows the whole content of the file in the toast, so a small file suits it best. Without a
  // file, the toast says so instead of staying silent.
  const importFile = async () => {
    const file = await pickFile("application/json,.json");
    toast.info(file ? `${file.name}: ${await file.text()}` : "No file chosen");
  };

  return (
    <>
      <Sample title="Actions">
        <div className="kit-row">
          <GlassButton isSmall disabled={isBusy} isBusy={busyKey === "sync"} onClick={sync}>
            Succeeds
          </GlassButton>
          <GlassButton isSmall disabled={isBusy} isBusy={busyKey === "cancel"} onClick={cancelAll}>
            Asks, then is refused
          </GlassButton>
        </div>
        <div className="kit-row">
          <GlassButton isSmall icon={Download} onClick={() => downloadFile("sample.json", new Blob(["{}"]))}>
            Export
          </GlassButton>
          <GlassButton isSmall icon={Upload} onClick={importFile}>
            Import
          </GlassButton>
          <CopyButton text="482913" />
        </div>
        {confirmDialog}
      </Sample>
      <Sample title="Pills">
        <div className="kit-row">
          {pillTones.map((tone) => (
            <Pill key={tone} tone={tone}>
              {tone}
            </Pill>
          ))}
          <Pill caps>caps</Pill>
          <PillButton tone="warn" large onClick={() => toast.info("Pressed")}>
            Large button
          </PillButton>
        </div>
      </Sample>
      <Sample title="Progress">
        <ProgressBar label="Reward share" fraction={0.35} />
        <ProgressBar label="Budget used" fraction={0.85} tone="warn" />
        <ProgressBar label="Eligible" fraction={1} tone="win" />
      </Sample>
    </>
  );
}
