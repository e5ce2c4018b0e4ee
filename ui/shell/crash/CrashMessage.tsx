export function CrashMessage({ error }: { error: Error }) {
  // The address may hold the key to the application, and messages get copied to others.
  const address = new URL(".", window.location.href).href;
  return (
    <pre className="tavrek-crash-message">{(error.message || String(error)).replaceAll(address, "")}</pre>
  );
}
