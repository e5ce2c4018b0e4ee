/** Shows a silent system notification, if the system allows it. */
export function notifyDesktop(title: string, body: string): void {
  try {
    new Notification(title, { body, silent: true });
  } catch {
    // The window shows the same information.
  }
}
