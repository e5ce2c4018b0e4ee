import { basename, dirname } from "node:path";

interface FolderOwner {
  /** Empty for the default account. */
  name: string;
  /** The data folder of the default account, in which those of all others lie. */
  baseFolder: string;
}

/** The account that keeps its data in a folder. */
export function accountOfFolder(dataFolder: string): FolderOwner {
  const parent = dirname(dataFolder);
  return basename(parent).toLowerCase() === "accounts"
    ? { name: basename(dataFolder), baseFolder: dirname(parent) }
    : { name: "", baseFolder: dataFolder };
}
