/** Where every program reads the corners of its quad. */
export const CORNER_ATTRIBUTE = 0;

function compileGlassShader(gl: WebGL2RenderingContext, stage: GLenum, text: string): WebGLShader {
  const shader = gl.createShader(stage);
  // `createShader` returns null on a lost context, so this case gets its own message.
  if (!shader) throw new Error("glass-webgl shader: the context is lost");
  gl.shaderSource(shader, text);
  gl.compileShader(shader);
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) {
    throw new Error(`glass-webgl shader: ${gl.getShaderInfoLog(shader)}`);
  }
  return shader;
}

/**
 * Throws with the info log when a stage doesn't compile or the two don't link, so a returned
 * program has linked.
 */
export function linkGlassProgram(
  gl: WebGL2RenderingContext,
  vertexText: string,
  fragmentText: string,
): WebGLProgram {
  const program = gl.createProgram();
  const stages = [
    compileGlassShader(gl, gl.VERTEX_SHADER, vertexText),
    compileGlassShader(gl, gl.FRAGMENT_SHADER, fragmentText),
  ];
  for (const stage of stages) gl.attachShader(program, stage);
  // A binding takes effect at the next link, so it has to precede `linkProgram`. It lets one
  // vertex setup at location 0 serve each program.
  gl.bindAttribLocation(program, CORNER_ATTRIBUTE, "a_pos");
  gl.linkProgram(program);
  // An attached shader is only marked for deletion here and is freed along with its program.
  for (const stage of stages) gl.deleteShader(stage);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    throw new Error(`glass-webgl link: ${gl.getProgramInfoLog(program)}`);
  }
  return program;
}
