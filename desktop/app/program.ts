import { readFileSync } from "node:fs";
import { join, resolve } from "node:path";

interface Package {
  name: string;
  productName?: string;
  version: string;
}

const folder = resolve(process.argv[1] ?? ".");
const { name, productName = name, version } = readPackage();

/** The application that was started: like Electron, this program gets its folder as the first argument. */
export const program = { folder, title: productName, version };

function readPackage(): Package {
  return JSON.parse(readFileSync(join(folder, "package.json"), "utf8")) as Package;
}
