import { Component, type ErrorInfo, type ReactNode } from "react";

export interface ErrorBoundaryProps {
  onError?: (error: Error) => void;
  /** Takes the place of what failed; `reset` tries that again. */
  fallback: (error: Error, reset: () => void) => ReactNode;
  children?: ReactNode;
}

interface ErrorBoundaryState {
  error: Error | null;
}

/** Keeps a part of the interface that fails while rendering from taking the rest with it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { error: null };

  static getDerivedStateFromError(thrown: unknown): ErrorBoundaryState {
    return { error: toError(thrown) };
  }

  override componentDidCatch(thrown: unknown, { componentStack }: ErrorInfo): void {
    const error = toError(thrown);
    attempt(() => console.error("[ErrorBoundary]", error, componentStack));
    attempt(() => this.props.onError?.(error));
  }

  readonly #reset = () => this.setState({ error: null });

  override render(): ReactNode {
    const { error } = this.state;
    return error ? this.props.fallback(error, this.#reset) : this.props.children;
  }
}

function toError(thrown: unknown): Error {
  return thrown instanceof Error ? thrown : new Error(String(thrown));
}

/** Reporting a crash must not cause another. */
function attempt(action: () => void): void {
  try {
    action();
  } catch {}
}
