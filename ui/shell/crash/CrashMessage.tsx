export function CrashMessage({ error }: { error: Error }) {
  return <pre className="tavrek-crash-message">{error.message || String(error)}</pre>;
}
