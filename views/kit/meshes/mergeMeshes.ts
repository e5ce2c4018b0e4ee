import {
  BufferAttribute,
  type BufferGeometry,
  Color,
  InstancedMesh,
  type Material,
  Matrix4,
  Mesh,
  type Object3D,
} from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";

type PlainMesh = Mesh<BufferGeometry, Material>;
type PaintedMesh = Mesh<BufferGeometry, Material & { color: Color }>;

const BAKED_ATTRIBUTES = ["position", "normal", "uv"];

/** A copy, moved by the matrix, in the one layout that lets any two shapes be joined. */
export function bakeGeometry(geometry: BufferGeometry, matrix: Matrix4, color?: Color): BufferGeometry {
  const baked = geometry.index ? geometry.toNonIndexed() : geometry.clone();
  const { count } = baked.getAttribute("position");
  for (const name of Object.keys(baked.attributes)) {
    if (!BAKED_ATTRIBUTES.includes(name)) baked.deleteAttribute(name);
  }
  if (!baked.hasAttribute("uv"))
    baked.setAttribute("uv", new BufferAttribute(new Float32Array(count * 2), 2));
  baked.morphAttributes = {};
  baked.morphTargetsRelative = false;
  baked.applyMatrix4(matrix);
  if (matrix.determinant() < 0) reverseWinding(baked);
  if (color) {
    const colors = new Float32Array(count * 3);
    for (let vertex = 0; vertex < count; vertex++) color.toArray(colors, vertex * 3);
    baked.setAttribute("color", new BufferAttribute(colors, 3));
  }
  return baked;
}

/**
 * Replaces the scenery under `root` by one mesh for each material and shadow flag. List in `exclusions` whatever will
 * move or hide later; what is hidden now is left alone too.
 */
export function mergeStaticMeshes(
  root: Object3D,
  exclusions: readonly Object3D[] = [],
  accept: (material: Material) => boolean = () => true,
): void {
  root.updateWorldMatrix(true, true);
  const batches = new Map<string, { material: Material; castShadow: boolean; meshes: PlainMesh[] }>();
  for (const mesh of visibleDescendants(root, new Set(exclusions))) {
    if (!isPlain(mesh) || !accept(mesh.material)) continue;
    const { material, castShadow } = mesh;
    const key = `${material.uuid} ${castShadow}`;
    const batch = batches.get(key) ?? { material, castShadow, meshes: [] };
    batch.meshes.push(mesh);
    batches.set(key, batch);
  }

  const worldToRoot = root.matrixWorld.clone().invert();
  const matrix = new Matrix4();
  for (const { material, castShadow, meshes } of batches.values()) {
    if (meshes.length < 2) continue;
    const geometry: BufferGeometry | null = mergeGeometries(
      meshes.map((mesh) =>
        bakeGeometry(mesh.geometry, matrix.multiplyMatrices(worldToRoot, mesh.matrixWorld)),
      ),
    );
    if (!geometry) continue;
    for (const mesh of meshes) mesh.removeFromParent().geometry.dispose();
    root.add(Object.assign(new Mesh(geometry, material), { castShadow, receiveShadow: true }));
  }
}

/**
 * Replaces the group's own meshes by one, drawn with `material`, which takes its colors from the vertices. A part
 * stays apart unless its `emissiveIntensity` is 0, and that of a new standard material is 1.
 */
export function mergeRigParts(group: Object3D, material: Material, castShadow: boolean): void {
  const parts = group.children.filter(isPlain).filter(isPainted);
  if (parts.length === 0) return;
  for (const part of parts) part.updateMatrix();
  const geometry: BufferGeometry | null = mergeGeometries(
    parts.map((part) => bakeGeometry(part.geometry, part.matrix, part.material.color)),
  );
  if (!geometry) return;
  // Their shapes are shared with other figures, and so not released.
  group.remove(...parts);
  group.add(Object.assign(new Mesh(geometry, material), { castShadow }));
}

function visibleDescendants(parent: Object3D, exclusions: ReadonlySet<Object3D>): Object3D[] {
  return parent.children
    .filter((child) => child.visible && !exclusions.has(child))
    .flatMap((child) => [child, ...visibleDescendants(child, exclusions)]);
}

/** Whether an object looks the same after a merge, which would drop its children and its vertex colors. */
function isPlain(object: Object3D): object is PlainMesh {
  if (!(object instanceof Mesh) || object instanceof InstancedMesh) return false;
  const { material, visible, children } = object as Mesh;
  if (Array.isArray(material)) return false;
  return visible && children.length === 0 && !material.transparent && !material.vertexColors;
}

function isPainted(mesh: PlainMesh): mesh is PaintedMesh {
  const { color, emissiveIntensity = 0 } = mesh.material as { color?: unknown; emissiveIntensity?: number };
  return color instanceof Color && emissiveIntensity <= 0;
}

/** The renderer does this for a mirrored mesh. Once baked, it would show its inside. */
function reverseWinding(geometry: BufferGeometry): void {
  for (const attribute of Object.values(geometry.attributes)) {
    for (let first = 0; first < attribute.count; first += 3) {
      for (let component = 0; component < attribute.itemSize; component++) {
        const value = attribute.getComponent(first, component);
        attribute.setComponent(first, component, attribute.getComponent(first + 2, component));
        attribute.setComponent(first + 2, component, value);
      }
    }
  }
}
