/*
 * Links one fragment shader with the shared vertex shader and sets the inputs of the result by
 * name. `use()` has to come before the setters, because WebGL writes uniforms to the program that
 * is current in the context, not to the one that a location was looked up in. Each setter returns
 * `this`, so a pass can be written as one chain.
 */
import { linkGlassProgram } from "./linkGlassProgram";
import { VERTEX_SHADER } from "./shaders";

/** A linked program and its inputs, by name. */
export class Program {
  readonly #gl: WebGL2RenderingContext;
  readonly program: WebGLProgram;
  readonly #locations = new Map<string, WebGLUniformLocation | null>();

  constructor(gl: WebGL2RenderingContext, fragmentText: string) {
    this.#gl = gl;
    this.program = linkGlassProgram(gl, VERTEX_SHADER, fragmentText);
  }

  use(): this {
    // biome-ignore lint/correctness/useHookAtTopLevel: this is WebGL's, not a hook.
    this.#gl.useProgram(this.program);
    return this;
  }

  texture(name: string, unit: number, texture: WebGLTexture): this {
    // `bindTexture` acts on the active unit, so the unit is chosen first. The sampler then
    // receives the number of the unit, not the texture.
    this.#gl.activeTexture(this.#gl.TEXTURE0 + unit);
    this.#gl.bindTexture(this.#gl.TEXTURE_2D, texture);
    this.#gl.uniform1i(this.#locate(name), unit);
    return this;
  }

  vector(name: string, x: number, y: number): this {
    this.#gl.uniform2f(this.#locate(name), x, y);
    return this;
  }

  number(name: string, value: number): this {
    this.#gl.uniform1f(this.#locate(name), value);
    return this;
  }

  #locate(name: string): WebGLUniformLocation | null {
    // Tests `has`, not the value, so that the null for a name without an active uniform is kept
    // too. WebGL ignores writes to a null location.
    if (!this.#locations.has(name)) {
      this.#locations.set(name, this.#gl.getUniformLocation(this.program, name));
    }
    return this.#locations.get(name) ?? null;
  }
}
