import { rmSync } from "node:fs";
import { buildTargets } from "./buildTargets.mjs";
import { errorText } from "./errorText.mjs";
import { INSTALLED_LOCK } from "./installPackages.mjs";

// Builds the named targets. A program of its own, because Windows can't replace a bundler that is still loaded, as an
// update wants to while the application runs.
const [kind, ...names] = process.argv.slice(2);
// Vite reads the mode from it.
process.env.NODE_ENV = kind;
// The bundler also throws outside of what it is awaited for.
process.on("uncaughtException", stop);
const { buildTarget } = await import("./buildTarget.mjs");
const targets = Object.entries(buildTargets).filter(([name]) => names.includes(name));
await Promise.all(targets.map(([, target]) => buildTarget(target)));

/** @param {unknown} error */
function stop(error) {
  const refusal = findRefusal(error);
  console.error(refusal ?? errorText(error));
  if (refusal) {
    rmSync(INSTALLED_LOCK, { force: true });
    console.error("The build needs this file: the next start installs all packages anew.");
    if (process.platform === "win32")
      console.error(`If Smart App Control blocks it, either turn that off in Windows Security, under "App & browser
control", or start Tavrek Wendrel in Linux on Windows (WSL).`);
  }
  process.exit(1);
}

/**
 * What was said when native code could not be loaded, without the name of the bundler's plugin, which stands before it
 * many times over. The bundler's own message blames npm.
 *
 * @param {unknown} error
 * @returns {string | undefined}
 */
function findRefusal(error) {
  if (!(error instanceof Error)) return undefined;
  return /[^\]]*[\\/][\w.-]+\.node\b.*/s.exec(error.message)?.[0].trim() ?? findRefusal(error.cause);
}
