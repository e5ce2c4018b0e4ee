import type { WindowBounds } from "#model/state/appState";

const DEFAULT_WIDTH = 1380;
const DEFAULT_HEIGHT = 900;
/** Left free around a window that opens for the first time on a small screen. */
const FREE_SPACE = 40;

/** The part of the title bar that must be on a screen, so that the user can take hold of the window. */
const HANDLE_WIDTH = 100;
const HANDLE_HEIGHT = 30;

/** Where the main window opens; without a position the system places it. The first screen is the primary one. */
export function placeWindow(
  stored: WindowBounds | null,
  workAreas: readonly [WindowBounds, ...WindowBounds[]],
): Partial<WindowBounds> {
  if (stored && workAreas.some((area) => canTakeHoldOf(stored, area))) return stored;
  const [primary] = workAreas;
  return {
    width: Math.min(DEFAULT_WIDTH, primary.width - FREE_SPACE),
    height: Math.min(DEFAULT_HEIGHT, primary.height - FREE_SPACE),
  };
}

/** False also for stored values that are no numbers. */
function canTakeHoldOf(window: WindowBounds, area: WindowBounds): boolean {
  const shownWidth = Math.min(window.x + window.width, area.x + area.width) - Math.max(window.x, area.x);
  return (
    shownWidth >= HANDLE_WIDTH &&
    window.y >= area.y - HANDLE_HEIGHT &&
    window.y + HANDLE_HEIGHT <= area.y + area.height &&
    window.height > 0
  );
}
