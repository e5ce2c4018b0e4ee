/*
 * Builds an open cone that adds its light to what is already drawn. The vertex shader passes on
 * how near a point is to the light and how its surface is turned, and the fragment shader makes
 * the brightness from both. The Color and the opacity object given to the uniforms are the very
 * ones exposed as fields, so changing them in place alters the beam.
 */
import { AdditiveBlending, Color, CylinderGeometry, DoubleSide, Mesh, ShaderMaterial } from "three";

export interface ConeShape {
  /** At the light. */
  nearRadius: number;
  farRadius: number;
  length: number;
}

const AFTER_THE_SOLIDS = 3;

const VERTEX_SHADER = /* glsl */ `
  uniform float beamLength;
  varying float nearLight;
  varying vec3 viewNormal;
  varying vec3 toEye;

  void main() {
    vec4 viewPosition = modelViewMatrix * vec4(position, 1.0);
    nearLight = 1.0 + position.y / beamLength;
    viewNormal = normalMatrix * normal;
    toEye = -viewPosition.xyz;
    gl_Position = projectionMatrix * viewPosition;
  }
`;

/**
 * The color is already multiplied by alpha, as premultipliedAlpha in the material expects. At the
 * far end a quarter of the strength is left.
 */
const FRAGMENT_SHADER = /* glsl */ `
  uniform vec3 color;
  uniform float opacity;
  varying float nearLight;
  varying vec3 viewNormal;
  varying vec3 toEye;

  void main() {
    float facing = abs(dot(normalize(viewNormal), normalize(toEye)));
    float alpha = (0.25 + 0.75 * smoothstep(0.0, 1.0, nearLight)) * pow(facing, 1.6) * opacity;
    gl_FragColor = vec4(color * alpha, alpha);
  }
`;

/** A beam in smoky air, shining down from its origin. It fades along its length and towards its outline. */
export class LightCone {
  readonly mesh: Mesh;
  /**
   * Change it in place, since the uniform holds this object.
   */
  readonly color: Color;
  readonly opacity: { value: number };

  constructor({ nearRadius, farRadius, length }: ConeShape, color: string, opacity: number) {
    this.color = new Color(color);
    this.opacity = { value: opacity };
    // The shift puts the light's end at y = 0 and the far end at -length, which nearLight relies
    // on: with a length of 4, y = -1 gives 0.75.
    this.mesh = new Mesh(
      new CylinderGeometry(nearRadius, farRadius, length, 20, 1, true).translate(0, -length / 2, 0),
      new ShaderMaterial({
        uniforms: { color: { value: this.color }, opacity: this.opacity, beamLength: { value: length } },
        vertexShader: VERTEX_SHADER,
        fragmentShader: FRAGMENT_SHADER,
        transparent: true,
        blending: AdditiveBlending,
        premultipliedAlpha: true,
        depthWrite: false,
        side: DoubleSide,
        forceSinglePass: true,
      }),
    );
    this.mesh.renderOrder = AFTER_THE_SOLIDS;
  }
}
