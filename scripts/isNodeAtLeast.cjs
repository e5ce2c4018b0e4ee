/**
 * @param {number} major
 * @param {number} minor
 */
exports.isNodeAtLeast = (major, minor) => {
  const [ownMajor = 0, ownMinor = 0] = process.versions.node.split(".").map(Number);
  return ownMajor > major || (ownMajor === major && ownMinor >= minor);
};
