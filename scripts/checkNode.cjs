// Runs before the other scripts, which older releases can't even read: this one and what it needs keep to plain words.
const { isNodeAtLeast } = require("./isNodeAtLeast.cjs");

// For the releases between them, npm leaves out the bundler's program.
if (!isNodeAtLeast(20, 19) || (isNodeAtLeast(21, 0) && !isNodeAtLeast(22, 12))) {
  console.error("Tavrek Wendrel needs Node.js 22.12 or newer, or 20 from 20.19 on.");
  process.exit(1);
}
