/*
 * Models the cocktail in the paw: three glasses, four garnishes and one drink material that the
 * glasses share. Everything is built once, and serving a cocktail only shows the right glass and
 * garnish and recolours the drink. On each frame animate compares the cocktail in the hotbar state
 * with the one last served, serves it if it differs, and then shrinks the drink to the level that
 * is left.
 */
import {
  BoxGeometry,
  CylinderGeometry,
  Group,
  type Mesh,
  type Object3D,
  SphereGeometry,
  TorusGeometry,
} from "three";
import { meshAt } from "../../../kit/meshes/meshAt";
import { type Cocktail, GARNISH_COLOURS, type Garnish } from "../../games/cocktails";
import { itemMaterial } from "../../materials/clubMaterial";
import type { HotbarState } from "../HotbarState";
import { clearGlass, DREGS, lathe } from "./bottleRigs";
import { type ItemRig, itemPose } from "./ItemRig";

type GlassKind = Cocktail["glass"];

// biome-ignore format: a table
const STEM = [[0.035, -0.06], [0.004, -0.054], [0.004, 0.015]] as const;

/** Profiles are rings of radius and height; the drink's start at `floor`. */
// biome-ignore format: a table
const GLASSES = {
  martini: {
    x: 0, floor: 0.017, rimY: 0.08, rimRadius: 0.058,
    profile: [...STEM, [0.058, 0.08]],
    drink: [[0, 0], [0.047, 0.053], [0, 0.053]],
  },
  coupe: {
    x: 0, floor: 0.017, rimY: 0.05, rimRadius: 0.056,
    profile: [...STEM, [0.032, 0.021], [0.05, 0.035], [0.056, 0.05]],
    drink: [[0, 0], [0.03, 0.006], [0.047, 0.019], [0.05, 0.027], [0, 0.027]],
  },
  rocks: {
    x: -0.05, floor: -0.028, rimY: 0.04, rimRadius: 0.044,
    profile: [[0, -0.028], [0.039, -0.028], [0, -0.04], [0.04, -0.04], [0.044, 0.04]],
    drink: [[0, 0], [0.037, 0], [0.04, 0.05], [0, 0.05]],
  },
} as const satisfies Record<GlassKind, unknown>;

/** Where a garnish hangs, from the rim's radius and height. */
const GARNISH_PLACES: Record<Garnish, (radius: number, height: number) => [x: number, y: number]> = {
  // The peel sits right on the rim and the lime a little inside it, while the fruits on picks hang
  // near the middle, below the rim.
  peel: (radius, height) => [radius, height],
  lime: (radius, height) => [radius - 0.008, height],
  olive: (_, height) => [0.02, height - 0.018],
  cherry: (_, height) => [0.02, height - 0.018],
};

export class CocktailRig implements ItemRig {
  readonly obj = new Group();
  readonly axis = "y";
  readonly rest = itemPose([0.2, -0.19, -0.44], [-0.06, 1, 0.05], [-0.3, 0.3, -0.9]);
  readonly up = itemPose([0.02, -0.075, -0.22], [-0.02, 0.35, 0.94], [-0.35, 0.85, -0.4]);
  readonly grip = { right: 0.012, down: 0.012, back: 0.022, roll: 1.35 };
  readonly #drinkMaterial = itemMaterial("#ffffff", { rough: 0.7, e: "#ffffff", ei: 0.12 });
  readonly #glassMaterial = clearGlass();
  /**
   * Fields are set up in the order they are written, and #addGlass uses obj and both materials, so
   * those have to stay above this one.
   */
  readonly #glasses = {
    martini: this.#addGlass("martini"),
    coupe: this.#addGlass("coupe"),
    rocks: this.#addGlass("rocks"),
  };
  readonly #garnishes = buildGarnishes();
  #served: Cocktail | null = null;

  constructor() {
    const ice = meshAt(
      new BoxGeometry(0.036, 0.036, 0.036),
      itemMaterial("#cfe8f5", { rough: 0.15 }),
      0,
      0.002,
      0,
    );
    ice.rotation.set(0.5, 0.6, 0.4);
    // The ice hangs in the rocks group, so it shows and hides with that glass.
    this.#glasses.rocks.group.add(ice);
    this.obj.add(...Object.values(this.#garnishes));
  }

  animate({ cocktail, level }: HotbarState): void {
    if (!cocktail) return;
    // Compared by identity: a cocktail object that was changed in place would keep its old look.
    if (cocktail !== this.#served) this.#serve(cocktail);
    const { drink } = this.#glasses[cocktail.glass];
    // The tumbler's sides are nearly straight, so its height follows the level. The stemmed
    // glasses widen upwards, and there volume goes with the cube of the size: at level 0.5 the
    // drink shrinks to 0.79 in all directions, towards its lowest point.
    if (cocktail.glass === "rocks") drink.scale.y = level.cocktail;
    else drink.scale.setScalar(Math.cbrt(level.cocktail));
    drink.visible = level.cocktail >= DREGS;
  }

  #serve(cocktail: Cocktail): void {
    this.#served = cocktail;
    // At its full brightness a pale drink blooms when it is raised.
    this.#drinkMaterial.color.set(cocktail.color).multiplyScalar(0.5);
    this.#drinkMaterial.emissive.set(cocktail.color);
    for (const [kind, { group }] of Object.entries(this.#glasses)) group.visible = kind === cocktail.glass;
    for (const [kind, garnish] of Object.entries(this.#garnishes))
      garnish.visible = kind === cocktail.garnish;
    const glass = GLASSES[cocktail.glass];
    const [x, y] = GARNISH_PLACES[cocktail.garnish](glass.rimRadius, glass.rimY);
    // Garnishes hang on obj and not in a glass, so the glass's own offset is added. Lime on a
    // rocks glass lands at x = −0.05 + 0.044 − 0.008 = −0.014, y = 0.04.
    this.#garnishes[cocktail.garnish].position.set(glass.x + x, y, 0);
  }

  #addGlass(kind: GlassKind): { group: Group; drink: Mesh } {
    const shape = GLASSES[kind];
    // The drink's profile starts at height 0 and the mesh is moved up to the floor, so scaling it
    // keeps its bottom in place.
    const drink = meshAt(lathe(shape.drink), this.#drinkMaterial, 0, shape.floor, 0);
    const group = new Group().add(drink, meshAt(lathe(shape.profile), this.#glassMaterial));
    group.position.x = shape.x;
    this.obj.add(group);
    return { group, drink };
  }
}

function buildGarnishes(): Record<Garnish, Object3D> {
  const tinted = (garnish: Garnish) => itemMaterial(GARNISH_COLOURS[garnish], { rough: 0.45 });
  const onPick = (garnish: Garnish) => {
    const pick = meshAt(new CylinderGeometry(0.0013, 0.0013, 0.08, 4), itemMaterial("#d9b05a"), 0, 0.016, 0);
    const group = new Group().add(
      pick,
      meshAt(new SphereGeometry(0.0095, 6, 5), tinted(garnish), 0, 0.014, 0),
    );
    // The tilt is kept apart from the position, so #serve can place the group without undoing it.
    return group.rotateZ(-0.35);
  };
  const twist = new TorusGeometry(0.012, 0.0036, 4, 8, 1.6 * Math.PI).rotateY(-0.5);
  // Half a disc, stood upright and then tilted in its own plane.
  const halfWheel = new CylinderGeometry(0.022, 0.022, 0.005, 8, 1, false, 0, Math.PI)
    .rotateX(Math.PI / 2)
    .rotateZ(0.9);
  return {
    olive: onPick("olive"),
    cherry: onPick("cherry"),
    peel: meshAt(twist, tinted("peel")),
    lime: meshAt(halfWheel, tinted("lime")),
  };
}
