/** One quad over the whole target. Textures read with their origin at the bottom left. */
export const VERTEX_SHADER = `#version 300 es
in vec2 a_pos;
out vec2 v_at;
void main() {
  v_at = a_pos * 0.5 + 0.5;
  gl_Position = vec4(a_pos, 0.0, 1.0);
}`;

/**
 * Copies `u_src` unchanged, alpha included, over the whole viewport. `v_at` comes from
 * `VERTEX_SHADER`, which maps corners from −1…1 to 0…1: the corner (−1, 1) reads the texture at
 * (0, 1). The picture is therefore stretched to the viewport whatever its own size. Name and type
 * of `v_at` have to match the vertex shader's output, or the program won't link. `#version` has to
 * stay the very first thing in the string, without a line break before it, and the precision line
 * is needed because fragment shaders have no default precision for floats.
 */
export const BLIT_SHADER = `#version 300 es
precision highp float;
in vec2 v_at;
uniform sampler2D u_src;
out vec4 color;
void main() {
  color = texture(u_src, v_at);
}`;

/** Blurs along one direction: nine taps, u_step apart. */
export const BLUR_SHADER = `#version 300 es
precision highp float;
in vec2 v_at;
uniform sampler2D u_src;
uniform vec2 u_step;
out vec4 color;
const float WEIGHTS[5] = float[](0.1857, 0.1671, 0.1227, 0.0768, 0.0414);
void main() {
  color = texture(u_src, v_at) * WEIGHTS[0];
  for (int tap = 1; tap < 5; tap++) {
    vec2 offset = u_step * float(tap);
    color += (texture(u_src, v_at + offset) + texture(u_src, v_at - offset)) * WEIGHTS[tap];
  }
}`;

/** One lens over the picture that is drawn already. */
export const LENS_SHADER = `#version 300 es
precision highp float;
in vec2 v_at;
uniform sampler2D u_src;
uniform sampler2D u_blur;
uniform sampler2D u_disp;
uniform vec2 u_origin;
uniform vec2 u_size;
uniform vec2 u_scale;
uniform vec2 u_lenspx;
uniform float u_radiuspx;
uniform float u_dispersion;
uniform float u_sheen;
uniform float u_frost;
uniform float u_opacity;
uniform float u_brightness;
out vec4 color;

float distanceToOutline(vec2 fromCentre) {
  float radius = min(u_radiuspx, min(u_lenspx.x, u_lenspx.y) * 0.5);
  vec2 beyond = abs(fromCentre) - u_lenspx * 0.5 + radius;
  return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

vec3 readPicture(vec2 at) {
  vec3 sharp = texture(u_src, at).rgb;
  return u_frost > 0.0 ? mix(sharp, texture(u_blur, at).rgb, u_frost) : sharp;
}

void main() {
  vec2 inLens = (v_at - u_origin) / u_size;
  float coverage = (1.0 - smoothstep(-1.0, 1.0, distanceToOutline((inLens - 0.5) * u_lenspx))) * u_opacity;
  if (coverage <= 0.0) discard;

  vec3 map = texture(u_disp, clamp(inLens, 0.0, 1.0)).rgb;
  // The map's green grows down the screen, texture coordinates grow up.
  vec2 shift = vec2(map.r - 0.5, 0.5 - map.g) * u_scale;
  vec3 bent = vec3(
    readPicture(v_at + shift * (1.0 + 0.22 * u_dispersion)).r,
    readPicture(v_at + shift * (1.0 + 0.11 * u_dispersion)).g,
    readPicture(v_at + shift).b
  );
  bent += u_sheen * max(0.0, map.b - 0.5);
  bent = mix(bent, vec3(u_brightness > 0.0 ? 1.0 : 0.0), min(1.0, abs(u_brightness)));
  color = vec4(mix(texture(u_src, v_at).rgb, bent, coverage), 1.0);
}`;
