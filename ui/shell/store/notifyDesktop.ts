/** Shows a silent notification of the system, where it lets us. */
export function notifyDesktop(title: string, body: string): void {
  try {
    new Notification(title, { body, silent: true });
  } catch {
    // What it tells is in the window too.
  }
}
