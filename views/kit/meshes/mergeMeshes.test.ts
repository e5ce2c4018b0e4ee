/*
 * Checks that merging and baking leave a scene looking as it did, with real three objects and no
 * renderer. Small helpers build unit boxes and materials, and each test compares mesh identity,
 * bounds or single vertices after the merge. Static meshes join only if they share one material
 * instance, so those cases reuse instances.
 */
import {
  Box3,
  BoxGeometry,
  type BufferGeometry,
  Group,
  InstancedMesh,
  type Material,
  Matrix4,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  Raycaster,
  TetrahedronGeometry,
  Vector3,
} from "three";
import { afterEach, describe, expect, it, vi } from "vitest";
import { bakeGeometry, mergeRigParts, mergeStaticMeshes } from "./mergeMeshes";

afterEach(() => vi.restoreAllMocks());

/**
 * A new standard material has an emissive intensity of 1, which would keep its mesh out of
 * `mergeRigParts`.
 */
const paint = (color = "white", more = {}) =>
  new MeshStandardMaterial({ color, emissiveIntensity: 0, ...more });
/**
 * Goes through the vertices, since the bounds of a turned bounding box would come out too large,
 * and rounds off the float error of baking.
 */
const boundsOf = (object: Object3D) => {
  const { min, max } = new Box3().setFromObject(object, true);
  return [...min, ...max].map((value) => value.toFixed(3));
};

function box(material: Material | Material[], x = 0, geometry: BufferGeometry = new BoxGeometry()) {
  return new Mesh(geometry, material).translateX(x);
}

describe("mergeStaticMeshes", () => {
  it("joins unlike shapes by material and shadow flag, each where it stood", () => {
    const wood = paint();
    const withoutUv = new TetrahedronGeometry().deleteAttribute("uv");
    const onRelease = vi.fn();
    withoutUv.addEventListener("dispose", onRelease);
    const shelf = new Group()
      .translateY(3)
      .rotateY(1)
      .add(box(wood, 4, withoutUv));
    // Same material but another shadow flag: a batch of one, which must survive as the same
    // object.
    const lone = Object.assign(box(wood), { castShadow: true });
    const root = new Group().translateZ(7).rotateX(0.5).add(box(wood, -2), shelf, lone);
    // The parent sets root's world matrix apart from its local one, so baking in world space would
    // show. Updating it now lets `before` include the 20.
    new Group().translateX(20).add(root).updateMatrixWorld();
    const before = boundsOf(root);

    mergeStaticMeshes(root);

    expect(root.getObjectsByProperty("isMesh", true)).toEqual([
      lone,
      expect.objectContaining({ material: wood, castShadow: false, receiveShadow: true }),
    ]);
    expect(boundsOf(root)).toEqual(before);
    expect(onRelease).toHaveBeenCalledOnce();
  });

  const [plain, refused] = [paint(), paint()];
  const [glass, colored] = [paint("white", { transparent: true }), paint("white", { vertexColors: true })];
  it.each<[string, () => Object3D]>([
    ["is excluded", () => Object.assign(new Group(), { name: "door" }).add(box(plain))],
    ["is hidden", () => Object.assign(new Group(), { visible: false }).add(box(plain))],
    ["is instanced", () => new InstancedMesh(new BoxGeometry(), plain, 2)],
    ["is transparent", () => box(glass)],
    ["is refused", () => box(refused)],
    ["has several materials", () => box([plain, plain])],
    ["has vertex colors", () => box(colored)],
    ["carries something", () => box(plain).add(box(glass))],
  ])("leaves alone what %s", (_, create) => {
    // Two of each, because a single mesh would be left alone whatever the filter did.
    const root = new Group().add(create(), create());
    const before = root.getObjectsByProperty("isMesh", true).map(({ id }) => id);
    mergeStaticMeshes(root, root.getObjectsByProperty("name", "door"), (material) => material !== refused);
    expect(root.getObjectsByProperty("isMesh", true).map(({ id }) => id)).toEqual(before);
  });
});

it("mergeRigParts keeps each part's place and color, and leaves glowing parts and limbs apart", () => {
  const skin = paint("white", { vertexColors: true });
  const ember = box(paint("orange", { emissiveIntensity: 1.6 }));
  const arm = new Group().add(box(paint()));
  const rig = new Group().translateY(5).add(box(paint("red"), -3), box(paint("blue"), 3), ember, arm);

  mergeRigParts(rig, skin, true);

  expect(rig.children).toEqual([ember, arm, expect.objectContaining({ material: skin, castShadow: true })]);
  const { geometry } = rig.children[2] as Mesh;
  const vertex = (name: string, index: number) => [
    ...new Vector3().fromBufferAttribute(geometry.getAttribute(name), index),
  ];
  // A unit box starts at corner (0.5, 0.5, 0.5), so the red one at x = −3 starts at −2.5. The
  // rig's own shift of 5 stays out of y.
  expect([vertex("position", 0), vertex("color", 0)].flat()).toEqual([-2.5, 0.5, 0.5, 1, 0, 0]);
  // Unindexed, a box has 6 × 2 × 3 = 36 vertices, so the blue one starts at 36.
  expect([vertex("position", 36), vertex("color", 36)].flat()).toEqual([3.5, 0.5, 0.5, 0, 0, 1]);
});

it("changes nothing when shapes can't be joined", () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const material = paint();
  // Baking fills in a missing uv but not a missing normal, so `mergeGeometries` returns null, and
  // both functions must stop before they remove anything.
  const parts = [box(material), box(material, 0, new BoxGeometry().deleteAttribute("normal"))];
  const root = new Group().add(...parts);
  mergeStaticMeshes(root);
  mergeRigParts(root, paint(), false);
  expect(root.children).toEqual(parts);
});

it("bakes a mirrored shape with its outside out", () => {
  const mirrored = new Mesh(bakeGeometry(new BoxGeometry(), new Matrix4().makeScale(-1, 1, 1)));
  // With its winding left mirrored, the near face would be culled and the ray would meet the far
  // one from inside, at z = −0.5.
  const [hit] = new Raycaster(new Vector3(0.1, 0.2, 5), new Vector3(0, 0, -1)).intersectObject(mirrored);
  expect(hit?.point.z).toBeCloseTo(0.5);
});
