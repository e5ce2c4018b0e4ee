import { useEffect, useState } from "react";

export interface AuroraPictureProps {
  /** Address of the drawing. */
  drawing: string;
  className: string;
}

/** Shows a drawing that is costly to paint as a plain bitmap, so that it can move for next to nothing. */
export function AuroraPicture({ drawing, className }: AuroraPictureProps) {
  const [bitmap, setBitmap] = useState<string>();
  useEffect(() => {
    const image = new Image();
    image.onload = () => {
      const canvas = Object.assign(document.createElement("canvas"), {
        width: image.width,
        height: image.height,
      });
      canvas.getContext("2d")?.drawImage(image, 0, 0);
      setBitmap(canvas.toDataURL());
    };
    image.src = drawing;
    return () => {
      image.onload = null;
    };
  }, [drawing]);
  return <img src={bitmap} alt="" className={className} />;
}
