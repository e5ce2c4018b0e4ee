import { buildWhatChanged } from "./buildWhatChanged.mjs";
import { installPackages } from "./installPackages.mjs";

const OLDEST_NODE = [20, 19];

/** Makes a clone ready to run: packages installed, everything built from what the folders hold now. */
export async function prepare() {
  const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
  if (major < OLDEST_NODE[0] || (major === OLDEST_NODE[0] && minor < OLDEST_NODE[1])) {
    stop(`Tavrek Wendrel needs Node.js ${OLDEST_NODE.join(".")} or newer; this is ${process.versions.node}.`);
  }
  try {
    await installPackages();
    await buildWhatChanged();
  } catch (error) {
    stop(error instanceof Error ? error.message : String(error));
  }
}

/** @param {string} reason */
function stop(reason) {
  console.error(reason);
  process.exit(1);
}
