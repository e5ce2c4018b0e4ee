import { buildWhatChanged } from "./buildWhatChanged.mjs";
import { errorText } from "./errorText.mjs";
import { installPackages } from "./installPackages.mjs";
import { isNodeAtLeast } from "./isNodeAtLeast.mjs";

/** Makes a clone ready to run: packages installed, everything built from what the folders hold now. */
export async function prepare() {
  // For the releases between them, npm leaves out the bundler's program.
  if (!isNodeAtLeast(20, 19) || (isNodeAtLeast(21, 0) && !isNodeAtLeast(22, 12)))
    stop("Tavrek Wendrel needs Node.js 22.12 or newer, or 20 from 20.19 on.");
  // The bundler takes them for the end of a file's name.
  if (/[#?]/.test(process.cwd()))
    stop(`Tavrek Wendrel can't be built in ${process.cwd()}: move it to a path without "#" and "?".`);
  try {
    await installPackages();
    await buildWhatChanged();
  } catch (error) {
    stop(errorText(error));
  }
}

/** @param {string} reason */
function stop(reason) {
  console.error(reason);
  process.exit(1);
}
