import { buildWhatChanged } from "./buildWhatChanged.mjs";
import { errorText } from "./errorText.mjs";
import { installPackages } from "./installPackages.mjs";

/** Makes a clone ready to run: packages installed, everything built from what the folders hold now. */
export async function prepare() {
  // The bundler takes them for the end of a file's name.
  if (/[#?]/.test(process.cwd()))
    stop(`Tavrek Wendrel can't be built in ${process.cwd()}: move it to a path without "#" and "?".`);
  try {
    await installPackages();
    await buildWhatChanged();
  } catch (error) {
    stop(
      isReadOnly(error)
        ? `You may not write to ${process.cwd()}: clone it anew as yourself.`
        : errorText(error),
    );
  }
}

/** @param {unknown} error */
function isReadOnly(error) {
  return error instanceof Error && "code" in error && ["EACCES", "EROFS"].includes(String(error.code));
}

/** @param {string} reason */
function stop(reason) {
  console.error(reason);
  process.exit(1);
}
