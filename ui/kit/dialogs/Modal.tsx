import { DialogLayer, type DialogLayerProps } from "./DialogLayer";

export interface ModalProps extends Pick<DialogLayerProps, "label" | "maxWidth" | "children"> {
  open: boolean;
  onClose: () => void;
}

/** A dialog for longer content. Escape closes it; a press beside it does not. */
export function Modal({ open, onClose, maxWidth = 576, ...layer }: ModalProps) {
  return open ? <DialogLayer {...layer} maxWidth={maxWidth} isRoomy onEscape={onClose} /> : null;
}
