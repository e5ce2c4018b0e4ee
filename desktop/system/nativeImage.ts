/** Browsers show icons of their own, so that an image is never looked into. */
const image = { isEmpty: () => false, resize: (): unknown => image };

export const nativeImage = {
  createFromPath: (_path: string) => image,
  createEmpty: () => image,
};
