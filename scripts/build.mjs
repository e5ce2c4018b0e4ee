import { buildTargets } from "./buildTargets.mjs";
import { errorText } from "./errorText.mjs";

// Builds the named targets. A program of its own, because Windows can't replace a bundler that is still loaded, as an
// update wants to while the application runs.
const [kind, ...names] = process.argv.slice(2);
// Vite reads the mode from it.
process.env.NODE_ENV = kind;
try {
  const { buildTarget } = await import("./buildTarget.mjs");
  const targets = Object.entries(buildTargets).filter(([name]) => names.includes(name));
  await Promise.all(targets.map(([, target]) => buildTarget(target)));
} catch (error) {
  const refusal = findRefusal(error);
  console.error(refusal ?? errorText(error));
  if (refusal && process.platform === "win32") {
    console.error(`The build needs this file. If Smart App Control blocks it, either turn that off in Windows Security,
under "App & browser control", or start Tavrek Wendrel in Linux on Windows (WSL).`);
  }
  process.exit(1);
}

/**
 * What the system said when it refused to load native code. The bundler's own message blames npm for that.
 *
 * @param {unknown} error
 * @returns {string | undefined}
 */
function findRefusal(error) {
  if (!(error instanceof Error)) return undefined;
  return /^(?!Cannot find).*\.node\b/s.test(error.message) ? error.message : findRefusal(error.cause);
}
