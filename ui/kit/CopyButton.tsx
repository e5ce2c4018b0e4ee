/*
 * Copies a text on click and shows the tick only if the copy reports success; a timer then brings
 * the copy icon back.
 */
import { Check, Copy } from "lucide-react";
import { useEffect, useState } from "react";
import { IconButton } from "./IconButton";
import { useCopy } from "./useCopy";

const FEEDBACK_MS = 1500;

export interface CopyButtonProps {
  text: string;
  label?: string;
  isSmall?: boolean;
}

/** An icon that copies a text and turns into a tick for a moment. */
export function CopyButton({ text, label = "Copy", isSmall }: CopyButtonProps) {
  const copy = useCopy();
  const [isCopied, setIsCopied] = useState(false);

  // Another successful copy meanwhile leaves the state unchanged, so the timer isn't restarted.
  // Unmounting clears it.
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), FEEDBACK_MS);
    return () => clearTimeout(timer);
  }, [isCopied]);

  return (
    <IconButton
      icon={isCopied ? Check : Copy}
      label={isCopied ? "Copied" : label}
      isSmall={isSmall}
      onClick={async () => setIsCopied(await copy(text))}
    />
  );
}
