import type { WebGLProgramParametersWithUniforms } from "three";

const ROLL_OFF = /* glsl */ `
  float peak = max(outgoingLight.r, max(outgoingLight.g, outgoingLight.b));
  float excess = max(peak - 0.3, 0.0);
  outgoingLight *= 1.0 - excess / max(peak, 0.3) * excess / (excess + 0.65);
  #include <opaque_fragment>`;

/** Keeps a lit material below the bloom's threshold, however near the lamp it comes. For `onBeforeCompile`. */
export function softenHighlights(shader: WebGLProgramParametersWithUniforms): void {
  shader.fragmentShader = shader.fragmentShader.replace("#include <opaque_fragment>", ROLL_OFF);
}
