import { useEffect, useRef } from "react";

export interface AuroraCanvasProps {
  /** Address of the picture. */
  picture: string;
  className: string;
}

/** Shows a picture that is costly to draw as a plain bitmap, so that it can move for next to nothing. */
export function AuroraCanvas({ picture, className }: AuroraCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const image = new Image();
    image.onload = () => {
      const { current } = canvas;
      if (!current) return;
      current.width = image.width;
      current.height = image.height;
      current.getContext("2d")?.drawImage(image, 0, 0);
    };
    image.src = picture;
  }, [picture]);
  return <canvas ref={canvas} className={className} />;
}
