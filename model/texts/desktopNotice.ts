/** What a desktop notification says. */
export interface DesktopNotice {
  title: string;
  body: string;
  /** Stays on screen until the user has seen it, where the system can. */
  isCritical?: boolean;
}
