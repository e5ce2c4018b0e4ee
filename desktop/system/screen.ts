/** A browser keeps its windows on the screen by itself, so the usual size will do. */
const display = { workArea: { x: 0, y: 0, width: 1920, height: 1080 } };

export const screen = {
  getPrimaryDisplay: () => display,
  getAllDisplays: () => [display],
};
