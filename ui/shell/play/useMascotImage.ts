/*
 * Loads the sprite sheet once per mounted component and returns null until then.
 */
import { useEffect, useState } from "react";
import { mascotSpriteUrl } from "./mascotSpriteUrl";

/** The sprite sheet for canvases, once it has loaded. */
export function useMascotImage(): HTMLImageElement | null {
  const [image, setImage] = useState<HTMLImageElement | null>(null);
  useEffect(() => {
    const loading = new Image();
    loading.onload = () => setImage(loading);
    loading.src = mascotSpriteUrl;
    return () => {
      // A picture that arrives after unmounting then no longer sets state.
      loading.onload = null;
    };
  }, []);
  return image;
}
