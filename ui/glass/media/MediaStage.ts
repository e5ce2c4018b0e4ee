import { createMapImages } from "./createMapImages";
import { GlassWebGLRenderer, type PictureSource } from "./GlassWebGLRenderer";
import { describeLens, type LensRecord } from "./mediaLens";

/** A picture and its size in px. */
export interface Picture {
  source: PictureSource;
  width: number;
  height: number;
}

/**
 * The canvas that shows a picture under lenses, inside a frame whose size it takes. It brings its own canvas: a
 * renderer's context is lost for good when it is disposed.
 */
export class MediaStage {
  private readonly canvas = document.createElement("canvas");
  private readonly renderer: GlassWebGLRenderer;
  private readonly maps = createMapImages((replaced) => {
    if (replaced) this.renderer.releaseDispMap(replaced);
    this.draw();
  });
  private readonly observer = new ResizeObserver(() => this.fitFrame());
  private lenses: readonly LensRecord[] = [];

  constructor(
    private readonly frame: HTMLElement,
    private readonly getPicture: () => Picture | null,
    private readonly maxDpr: number,
  ) {
    this.renderer = new GlassWebGLRenderer(this.canvas);
    frame.append(this.canvas);
    this.observer.observe(frame);
  }

  setLenses(lenses: readonly LensRecord[]): void {
    this.lenses = lenses;
    this.maps.update(lenses);
    this.draw();
  }

  draw(): void {
    const picture = this.getPicture();
    const { clientWidth, clientHeight } = this.frame;
    if (!picture || clientWidth === 0 || clientHeight === 0) return;
    const lenses = this.lenses.map((lens, index) =>
      describeLens(lens, clientWidth, clientHeight, this.maps.get(index)),
    );
    this.renderer.render(picture.source, picture.width, picture.height, lenses);
  }

  dispose(): void {
    this.observer.disconnect();
    this.maps.dispose();
    this.renderer.dispose();
    this.canvas.remove();
  }

  private fitFrame(): void {
    const ratio = Math.min(window.devicePixelRatio || 1, this.maxDpr);
    const { clientWidth, clientHeight } = this.frame;
    this.renderer.resize(Math.round(clientWidth * ratio), Math.round(clientHeight * ratio));
    // A canvas that changes its size is empty.
    this.draw();
  }
}
