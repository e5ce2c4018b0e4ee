import { join, resolve } from "node:path";
import { app, type NativeImage, nativeImage } from "electron";
import { hostFolder } from "../hostFolder";

/** Only Windows reads the first; the others need the second. */
const ICON_FILES = ["tavrek.ico", "tavrek.png"];

/** The menu bar of macOS shows images as large as they are; other systems fit them in. */
const MENU_BAR_ICON_SIZE = 16;

/** The application's icon, from the first file that is there and that this system can read. */
export function loadAppIcon(): NativeImage {
  for (const file of iconFiles()) {
    const image = nativeImage.createFromPath(file);
    if (!image.isEmpty()) return image;
  }
  return nativeImage.createEmpty();
}

export function loadTrayIcon(): NativeImage {
  const icon = loadAppIcon();
  return process.platform === "darwin" ? icon.resize({ height: MENU_BAR_ICON_SIZE }) : icon;
}

export function iconFiles(): string[] {
  const shipped = app.isPackaged
    ? [join(process.resourcesPath, "app.asar.unpacked", "resources"), process.resourcesPath]
    : [resolve("resources")];
  const folders = [...shipped, join(hostFolder, "..", "resources")];
  return folders.flatMap((folder) => ICON_FILES.map((name) => join(folder, name)));
}
