import { type ReactNode, Suspense, useEffect } from "react";
import { missingMark } from "#ui/kit/formatters";
import { useToast } from "#ui/kit/toasts/useToast";
import { ErrorBoundary } from "./ErrorBoundary";
import "./crash.css";

const RETRY_MS = 2000;

/** A part of the window's frame that fails alone: it reads "—" and is retried until its data is sound again. */
export function Isolated({ children }: { children?: ReactNode }) {
  return (
    <ErrorBoundary fallback={(error, reset) => <FailedPart error={error} onRetry={reset} />}>
      {children}
    </ErrorBoundary>
  );
}

/** A dialog that fails alone: it closes and says why. Its code may be lazy. Mount it only while the dialog is open. */
export function IsolatedDialog({ onClose, children }: { onClose: () => void; children?: ReactNode }) {
  const toast = useToast();
  const closeWithReason = (error: Error) => {
    toast.error(describeFailure(error));
    onClose();
  };
  return (
    <ErrorBoundary onError={closeWithReason} fallback={() => null}>
      <Suspense>{children}</Suspense>
    </ErrorBoundary>
  );
}

function FailedPart({ error, onRetry }: { error: Error; onRetry: () => void }) {
  useEffect(() => {
    const timer = setInterval(onRetry, RETRY_MS);
    return () => clearInterval(timer);
  }, [onRetry]);
  return (
    <span className="tavrek-missing tavrek-failed-part" title={describeFailure(error)}>
      {missingMark}
    </span>
  );
}

function describeFailure(error: Error): string {
  return `This could not be shown: ${error.message}`;
}
