import { useRef } from "react";
import { Modal } from "#ui/kit/dialogs/Modal";
import { useDiscardQuestion } from "#ui/kit/dialogs/useDiscardQuestion";
import { lazyComponent } from "#ui/kit/lazyComponent";
import { IsolatedDialog } from "#ui/shell/crash/Isolated";

export interface QuickStartModalProps {
  /** Autopilot is on, and the user pressed "Done". */
  onDone: () => void;
  /** The user skipped the setup or pressed Escape. */
  onClose: () => void;
}

const AutopilotQuickStart = lazyComponent(() => import("./AutopilotQuickStart"), "AutopilotQuickStart");

/** Mount it only while it is open. It fetches the setup's code itself. */
export function QuickStartModal({ onDone, onClose }: QuickStartModalProps) {
  const hasTypedMission = useRef(false);
  const [mayClose, question] = useDiscardQuestion();
  const close = async () => {
    if (await mayClose(hasTypedMission.current)) onClose();
  };
  return (
    <IsolatedDialog onClose={onClose}>
      <Modal open label="Autopilot quick setup" maxWidth={680} onClose={close}>
        <AutopilotQuickStart onDone={onDone} onSkip={close} hasTypedMission={hasTypedMission} />
        {question}
      </Modal>
    </IsolatedDialog>
  );
}
