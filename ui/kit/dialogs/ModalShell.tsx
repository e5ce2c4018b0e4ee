import { DialogLayer, type DialogLayerProps } from "./DialogLayer";

export interface ModalShellProps extends Pick<DialogLayerProps, "label" | "maxWidth" | "children"> {
  onClose?: () => void;
}

/** A bare dialog. A press beside it closes it; Escape does not. */
export function ModalShell({ onClose, children, ...layer }: ModalShellProps) {
  return (
    <DialogLayer {...layer} onBackdropPress={onClose}>
      <div className="tavrek-dialog-scroll">{children}</div>
    </DialogLayer>
  );
}
