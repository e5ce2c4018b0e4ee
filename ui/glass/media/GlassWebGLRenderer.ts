/*
 * Draws a video or canvas frame with WebGL2 and lays lenses over it. For each frame it uploads the
 * picture into one texture, blurs a copy if a lens wants blur, draws the sharp picture on the
 * canvas, and then draws the lenses in list order. Lenses sample the uploaded picture and its
 * blurred copy, not the canvas, so a lens doesn't bend the one drawn before it. Storage for the
 * picture and the blur is reallocated only when the picture's size changes, while textures of
 * displacement maps are kept until released or disposed.
 */
import { CORNER_ATTRIBUTE } from "./linkGlassProgram";
import { Program } from "./Program";
import { BLIT_SHADER, BLUR_SHADER, LENS_SHADER } from "./shaders";

export type PictureSource = HTMLVideoElement | HTMLCanvasElement;

/** A lens for one frame. Places and sizes are fractions of the picture, from its lower left corner. */
export interface LensDescriptor {
  originX: number;
  originY: number;
  sizeX: number;
  sizeY: number;
  /** The maximum displacement. */
  scaleX: number;
  scaleY: number;
  dispersion: number;
  specular: number;
  /** In px. */
  blur: number;
  /** As a fraction of the picture's width. */
  cornerRadius: number;
  /**
   * Left out, it counts as 1; at exactly 0 the lens isn't drawn.
   */
  opacity?: number;
  brightness?: number;
  /** Its displacement map; without one it doesn't bend. */
  dispMap?: HTMLImageElement;
}

interface BlurTarget {
  texture: WebGLTexture;
  framebuffer: WebGLFramebuffer;
}

/** From this blur on a lens shows only the blurred picture. */
const FULL_FROST_PX = 8;
/**
 * One mid-range pixel (128 / 255 is about 0.5) serves as the map of a lens that has none.
 */
const NEUTRAL_PIXEL = new Uint8Array([128, 128, 128, 255]);
/**
 * Corners in clip space, in the order of a triangle strip: lower left, lower right, upper left,
 * upper right. The two triangles fill the whole viewport.
 */
const QUAD = new Float32Array([-1, -1, 1, -1, -1, 1, 1, 1]);

/** Draws a moving picture with lenses on it. The creator must dispose it, which makes its canvas unusable. */
export class GlassWebGLRenderer {
  readonly #canvas: HTMLCanvasElement;
  readonly #gl: WebGL2RenderingContext;
  readonly #blit: Program;
  readonly #blur: Program;
  readonly #lens: Program;
  readonly #quad: WebGLBuffer;
  readonly #source: WebGLTexture;
  readonly #noMap: WebGLTexture;
  /**
   * Keyed by image element, so a map is uploaded once, however many frames or lenses use it.
   */
  readonly #maps = new Map<HTMLImageElement, WebGLTexture>();
  readonly #blurTargets: [BlurTarget, BlurTarget];
  /**
   * Both sizes start at 0, which no rendered picture has, so the first upload and the first blur
   * allocate storage.
   */
  #sourceSize = { width: 0, height: 0 };
  #blurSize = { width: 0, height: 0 };
  #isDisposed = false;

  constructor(canvas: HTMLCanvasElement) {
    this.#canvas = canvas;
    const gl = canvas.getContext("webgl2", {
      alpha: true,
      premultipliedAlpha: false,
      antialias: false,
      preserveDrawingBuffer: false,
    });
    if (!gl) throw new Error("webgl2 unavailable");
    this.#gl = gl;
    this.#blit = new Program(gl, BLIT_SHADER);
    this.#blur = new Program(gl, BLUR_SHADER);
    this.#lens = new Program(gl, LENS_SHADER);
    this.#quad = gl.createBuffer();
    gl.bindBuffer(gl.ARRAY_BUFFER, this.#quad);
    gl.bufferData(gl.ARRAY_BUFFER, QUAD, gl.STATIC_DRAW);
    // Pictures arrive top row first. Flipping them on upload puts the texture's origin at the
    // lower left, from where lens places are counted.
    gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, true);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    this.#source = this.#createTexture();
    this.#noMap = this.#createTexture();
    // This fills #noMap, because #createTexture leaves its new texture bound.
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, 1, 1, 0, gl.RGBA, gl.UNSIGNED_BYTE, NEUTRAL_PIXEL);
    this.#blurTargets = [this.#createBlurTarget(), this.#createBlurTarget()];
  }

  resize(width: number, height: number): void {
    // Assigning a canvas size clears the canvas even when the value stays the same.
    if (this.#canvas.width !== width) this.#canvas.width = width;
    if (this.#canvas.height !== height) this.#canvas.height = height;
  }

  /** Frees the texture of a map that no lens has any more. */
  releaseDispMap(image: HTMLImageElement): void {
    // For an image that was never uploaded this does nothing, as deleteTexture ignores null.
    this.#gl.deleteTexture(this.#maps.get(image) ?? null);
    this.#maps.delete(image);
  }

  render(source: PictureSource, width: number, height: number, lenses: readonly LensDescriptor[]): void {
    const gl = this.#gl;
    if (this.#isDisposed || width === 0 || height === 0) return;
    this.#uploadSource(source, width, height);
    gl.bindBuffer(gl.ARRAY_BUFFER, this.#quad);
    gl.enableVertexAttribArray(CORNER_ATTRIBUTE);
    gl.vertexAttribPointer(CORNER_ATTRIBUTE, 2, gl.FLOAT, false, 0, 0);
    gl.disable(gl.BLEND);

    // One blurred copy serves all lenses; each mixes in as much of it as it wants.
    const largestBlur = Math.max(0, ...lenses.map(({ blur }) => blur));
    // Without lenses, or with no blur above 0, both passes are skipped. Whatever the blur textures
    // then hold doesn't count, since each lens gets a frost of 0.
    if (largestBlur > 0) this.#renderFrost(largestBlur);

    // The blur passes leave their own framebuffer and viewport set, so both must return to the
    // canvas here.
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
    gl.viewport(0, 0, this.#canvas.width, this.#canvas.height);
    this.#blit.use().texture("u_src", 0, this.#source);
    this.#drawQuad();
    for (const lens of lenses) if (lens.opacity !== 0) this.#drawLens(lens);
  }

  dispose(): void {
    if (this.#isDisposed) return;
    this.#isDisposed = true;
    const gl = this.#gl;
    for (const { program } of [this.#blit, this.#blur, this.#lens]) gl.deleteProgram(program);
    for (const texture of [this.#source, this.#noMap, ...this.#maps.values()]) gl.deleteTexture(texture);
    for (const { texture, framebuffer } of this.#blurTargets) {
      gl.deleteTexture(texture);
      gl.deleteFramebuffer(framebuffer);
    }
    gl.deleteBuffer(this.#quad);
    // Browsers limit the number of WebGL contexts.
    gl.getExtension("WEBGL_lose_context")?.loseContext();
  }

  #uploadSource(source: PictureSource, width: number, height: number): void {
    const gl = this.#gl;
    gl.bindTexture(gl.TEXTURE_2D, this.#source);
    // An unchanged size lets the new frame overwrite the existing storage. The given size must be
    // the source's own, because it alone decides whether storage is allocated again.
    if (width === this.#sourceSize.width && height === this.#sourceSize.height) {
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, gl.RGBA, gl.UNSIGNED_BYTE, source);
      return;
    }
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, source);
    // Set after the upload, so that one that throws is followed by a fresh allocation on the next
    // frame.
    this.#sourceSize = { width, height };
  }

  /**
   * Blurs in two passes, across into the first target and then down into the second, because a
   * texture can't be read while it is drawn into. Steps are fractions of the picture: 8 px of a
   * 1600 px width is 0.005.
   */
  #renderFrost(stepPx: number): void {
    const gl = this.#gl;
    const { width, height } = this.#sourceSize;
    this.#ensureBlurTargets(width, height);
    const [first, second] = this.#blurTargets;
    gl.viewport(0, 0, width, height);
    gl.bindFramebuffer(gl.FRAMEBUFFER, first.framebuffer);
    this.#blur
      .use()
      .texture("u_src", 0, this.#source)
      .vector("u_step", stepPx / width, 0);
    this.#drawQuad();
    gl.bindFramebuffer(gl.FRAMEBUFFER, second.framebuffer);
    this.#blur.texture("u_src", 0, first.texture).vector("u_step", 0, stepPx / height);
    this.#drawQuad();
  }

  #ensureBlurTargets(width: number, height: number): void {
    const gl = this.#gl;
    if (width === this.#blurSize.width && height === this.#blurSize.height) return;
    // The framebuffers stay attached to the same texture objects, so new storage is enough.
    for (const { texture } of this.#blurTargets) {
      gl.bindTexture(gl.TEXTURE_2D, texture);
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, width, height, 0, gl.RGBA, gl.UNSIGNED_BYTE, null);
    }
    this.#blurSize = { width, height };
  }

  /**
   * Turns fractions into canvas pixels: on a canvas 800 px wide, a sizeX of 0.25 gives 200 px and
   * a cornerRadius of 0.02 gives 16 px. Blur becomes a share of the common blurred copy: 2 px
   * gives 2 / 8 = 0.25, and 8 px or more gives 1.
   */
  #drawLens(lens: LensDescriptor): void {
    const { width, height } = this.#canvas;
    const map = lens.dispMap ? this.#dispTexFor(lens.dispMap) : this.#noMap;
    this.#lens
      .use()
      .texture("u_src", 0, this.#source)
      .texture("u_disp", 1, map)
      .texture("u_blur", 2, this.#blurTargets[1].texture)
      .vector("u_origin", lens.originX, lens.originY)
      .vector("u_size", lens.sizeX, lens.sizeY)
      .vector("u_scale", lens.scaleX, lens.scaleY)
      .vector("u_lenspx", lens.sizeX * width, lens.sizeY * height)
      .number("u_radiuspx", lens.cornerRadius * width)
      .number("u_dispersion", lens.dispersion)
      .number("u_sheen", lens.specular)
      .number("u_frost", Math.min(1, Math.max(0, lens.blur) / FULL_FROST_PX))
      .number("u_opacity", lens.opacity ?? 1)
      .number("u_brightness", lens.brightness ?? 0);
    this.#drawQuad();
  }

  #dispTexFor(image: HTMLImageElement): WebGLTexture {
    const known = this.#maps.get(image);
    if (known) return known;
    const texture = this.#createTexture();
    this.#gl.texImage2D(this.#gl.TEXTURE_2D, 0, this.#gl.RGBA, this.#gl.RGBA, this.#gl.UNSIGNED_BYTE, image);
    this.#maps.set(image, texture);
    return texture;
  }

  #drawQuad(): void {
    this.#gl.drawArrays(this.#gl.TRIANGLE_STRIP, 0, 4);
  }

  /**
   * Leaves the texture bound, which callers rely on to fill it. Linear filtering without mipmaps
   * matters, as the default minifying filter needs mipmaps that are never made here.
   */
  #createTexture(): WebGLTexture {
    const gl = this.#gl;
    const texture = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl.LINEAR);
    return texture;
  }

  /**
   * The texture has no storage yet, so #ensureBlurTargets must run before anything is drawn into
   * the target.
   */
  #createBlurTarget(): BlurTarget {
    const gl = this.#gl;
    const texture = this.#createTexture();
    const framebuffer = gl.createFramebuffer();
    gl.bindFramebuffer(gl.FRAMEBUFFER, framebuffer);
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0);
    return { texture, framebuffer };
  }
}
