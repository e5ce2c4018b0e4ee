import { downloadFile } from "../files";

const TYPE = "image/png";

/** Hands the picture to the platform as a download. False when there was none to hand over. */
export async function saveCanvas(canvas: HTMLCanvasElement | null, fileName: string): Promise<boolean> {
  const picture = await encode(canvas);
  if (!picture) return false;
  downloadFile(fileName, picture);
  return true;
}

/** False when there was nothing to copy. Fails when the clipboard refuses the picture. */
export async function copyCanvas(canvas: HTMLCanvasElement | null): Promise<boolean> {
  const picture = await encode(canvas);
  if (!picture) return false;
  await navigator.clipboard.write([new ClipboardItem({ [TYPE]: picture })]);
  return true;
}

function encode(canvas: HTMLCanvasElement | null): Promise<Blob | null> {
  return new Promise((resolve) => (canvas ? canvas.toBlob(resolve, TYPE) : resolve(null)));
}
