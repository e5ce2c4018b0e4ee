/**
 * Signal 0 tests for the process without ending it; any error counts as not running.
 */
export function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}
