/** Shown once when the engine keeps crashing at its start. */
export const engineCrashNotice = {
  title: "Tavrek Wendrel — trading stopped",
  body: "The trading backend crashed repeatedly and has stopped. It will keep retrying automatically; open the app to check its status.",
};
