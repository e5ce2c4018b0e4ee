const TYPE = "image/png";

/** Hands the picture to the platform as a download. False when there was none to hand over. */
export async function saveCanvas(canvas: HTMLCanvasElement | null, fileName: string): Promise<boolean> {
  const picture = await encode(canvas);
  if (!picture) return false;
  const link = document.createElement("a");
  link.href = URL.createObjectURL(picture);
  link.download = fileName;
  link.click();
  URL.revokeObjectURL(link.href);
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
