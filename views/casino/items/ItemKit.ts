import {
  AdditiveBlending,
  BoxGeometry,
  CylinderGeometry,
  Group,
  Mesh,
  MeshStandardMaterial,
  Sprite,
  SpriteMaterial,
  TorusGeometry,
} from "three";
import { shadowMesh } from "../../kit/crew/figureParts";
import { makeGlowTexture } from "../../kit/particles/glowTexture";

const GLOW_OPACITY = 0.75;
/** Faint, as four cards lie side by side on the order rack: brighter halos would add up to a white blot. */
const CARD_GLOW_OPACITY = 0.3;
const UNLIT = "#000000";
const PINK = "#EC4899";

const CAPSULE_TRAIL = [
  { color: PINK, scale: 1.3, opacity: 0.95, z: -0.4 },
  { color: "#F9A8D4", scale: 0.9, opacity: 0.6, z: -0.95 },
  { color: "#F2C66D", scale: 0.6, opacity: 0.4, z: -1.45 },
];

/** Builds the glowing props that stand for the bot's work. They own nothing, so that their users just drop them. */
export class ItemKit {
  /** Shared by every glow of the casino. */
  readonly glowTex = makeGlowTexture();
  readonly g = {
    card: new BoxGeometry(0.34, 0.03, 0.46),
    chip: new CylinderGeometry(0.2, 0.2, 0.07, 20),
    chipEdge: new TorusGeometry(0.2, 0.018, 5, 20),
    stack: new CylinderGeometry(0.16, 0.16, 0.05, 16),
    tray: new BoxGeometry(0.5, 0.06, 0.3),
    plaque: new BoxGeometry(0.34, 0.04, 0.24),
  };
  readonly #mats = new Map<string, MeshStandardMaterial>();
  readonly #haloMats = new Map<string, SpriteMaterial>();

  /** The same material for the same request, so never change it. */
  mat(
    color: string,
    emissive: string,
    intensity: number,
    metalness = 0.1,
    roughness = 0.5,
  ): MeshStandardMaterial {
    const key = [color, emissive, intensity, metalness, roughness].join();
    const material =
      this.#mats.get(key) ??
      new MeshStandardMaterial({ color, emissive, emissiveIntensity: intensity, metalness, roughness });
    this.#mats.set(key, material);
    return material;
  }

  /** Its material is its own, to be dimmed or tinted. */
  glow(color: string, scale: number, opacity = GLOW_OPACITY): Sprite {
    return scaledSprite(this.#glowMaterial(color, opacity), scale);
  }

  /** A signal. */
  card(color: string): Group {
    const card = shadowMesh(this.g.card, this.mat("#f8f1de", color, 1.2));
    card.rotation.x = -0.35;
    return new Group().add(card, this.#halo(color, 0.95, CARD_GLOW_OPACITY));
  }

  /** A script or preset. */
  chip(color: string): Group {
    const core = shadowMesh(this.g.chip, this.mat(color, color, 1.4, 0.2, 0.4));
    const rim = new Mesh(this.g.chipEdge, this.mat("#ffffff", "#ffffff", 0.6));
    rim.rotation.x = Math.PI / 2;
    return new Group().add(core, rim, this.#halo(color, 0.9));
  }

  /** An order. It flies along +z. */
  capsule(): Group {
    const capsule = new Group();
    for (const level of [-1, 0, 1]) {
      const material = level === 0 ? this.mat("#F5F5F4", UNLIT, 0) : this.mat(PINK, PINK, 2.2);
      capsule.add(new Mesh(this.g.stack, material).translateY(0.055 * level));
    }
    for (const { color, scale, opacity, z } of CAPSULE_TRAIL) {
      capsule.add(this.#halo(color, scale, opacity).translateZ(z));
    }
    capsule.scale.setScalar(1.5);
    return capsule;
  }

  /** Winnings. */
  bag(): Group {
    const bag = new Group().add(shadowMesh(this.g.tray, this.mat("#3a2216", UNLIT, 0)));
    for (const x of [-0.15, 0, 0.15]) {
      const stack = new Mesh(this.g.stack, this.mat("#FBBF24", "#F59E0B", 0.55, 0.6, 0.3));
      stack.position.set(x, 0.08, 0);
      stack.scale.set(0.6, 2.2, 0.6);
      bag.add(stack);
    }
    return bag.add(this.#halo("#FCD34D", 1, 0.6));
  }

  /** The optimizer's report. */
  tablet(): Group {
    const plaque = new Mesh(this.g.plaque, this.mat("#F2C66D", "#38BDF8", 1.2, 0.6, 0.3));
    plaque.rotation.x = -0.4;
    return new Group().add(plaque, this.#halo("#38BDF8", 0.8));
  }

  dispose(): void {
    const shared = [
      this.glowTex,
      ...Object.values(this.g),
      ...this.#mats.values(),
      ...this.#haloMats.values(),
    ];
    for (const resource of shared) resource.dispose();
  }

  #halo(color: string, scale: number, opacity = GLOW_OPACITY): Sprite {
    const key = `${color} ${opacity}`;
    const material = this.#haloMats.get(key) ?? this.#glowMaterial(color, opacity);
    this.#haloMats.set(key, material);
    return scaledSprite(material, scale);
  }

  #glowMaterial(color: string, opacity: number): SpriteMaterial {
    return new SpriteMaterial({
      map: this.glowTex,
      color,
      opacity,
      blending: AdditiveBlending,
      depthWrite: false,
    });
  }
}

function scaledSprite(material: SpriteMaterial, scale: number): Sprite {
  const sprite = new Sprite(material);
  sprite.scale.setScalar(scale);
  return sprite;
}
