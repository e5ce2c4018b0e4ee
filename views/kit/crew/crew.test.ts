/*
 * Builds heads and tails from one shared kit and checks the meshes that come out. Parts are
 * recognised by identity: a mesh counts as a lens when its geometry is the very object that the
 * kit holds, so a head built with another kit would yield no parts. Whiskers and tail are compared
 * by points taken through each mesh's own transform, so that turn and scale count as well.
 */
import { Group, Mesh, type MeshStandardMaterial, Vector3 } from "three";
import { expect, it } from "vitest";
import { mergeRigParts } from "../meshes/mergeMeshes";
import { CrewKit, type CrewShape } from "./CrewKit";
import { type EyeStyle, FUR_COLORS } from "./crewStyles";
import { buildHead, buildTail } from "./figureParts";

const kit = new CrewKit();

function headWith(eyes: EyeStyle): Group {
  const head = new Group();
  buildHead(kit, head, FUR_COLORS[0], eyes);
  return head;
}

function partsOf(group: Group, shape: CrewShape) {
  return group.children.filter(
    (part): part is Mesh<never, MeshStandardMaterial> =>
      part instanceof Mesh && part.geometry === kit.g[shape],
  );
}

it("shares a material between requests that mean the same, and only those", () => {
  const red = kit.mat("#ff0000");
  // 0.7 is the default finish's roughness and 0 the default intensity, so spelling them out leads
  // to the same key.
  expect(kit.mat("#ff0000", { rough: 0.7, ei: 0 })).toBe(red);
  // A red glow at intensity 0 still gets a material of its own, because the key compares the
  // values asked for, not the look.
  const others = [{ rough: 0.2 }, { emissive: "#ff0000" }, { emissive: "#ff0000", ei: 1 }];
  expect(new Set([red, ...others.map((options) => kit.mat("#ff0000", options))]).size).toBe(4);
});

it("gives a finer kit rounder shapes and its own finish", () => {
  const surface = { roughness: 0.6, metalness: 0.03 };
  const smooth = new CrewKit({ detail: 3.5, flatShading: false, part: surface, skin: surface });
  // 8 segments times 3.5 make 28, while the radius must stay as it is.
  expect(smooth.g.skull).toMatchObject({ parameters: { radius: 0.27, widthSegments: 28 } });
  expect(smooth.mat("#ff0000")).toMatchObject({ ...surface, flatShading: false });
});

it.each<[EyeStyle, string[], string[]]>([
  ["none", [], []],
  ["shades", ["050507", "050507"], []],
  ["glasses", [], ["c79a45", "c79a45"]],
])("builds a head with the eye style %s, which merges into one mesh", (eyes, lenses, rings) => {
  const head = headWith(eyes);
  const colorsOf = (shape: CrewShape) =>
    partsOf(head, shape).map(({ material }) => material.color.getHexString());
  expect([colorsOf("lens"), colorsOf("goggle")]).toEqual([lenses, rings]);
  mergeRigParts(head, kit.skinMat, true);
  expect(head.children).toHaveLength(1);
});

it("mirrors the whiskers from one cheek to the other", () => {
  // A whisker is 0.2 long, so 0.1 along its x is an end, and the sign picks the outer one. The eye
  // style matters: the bridge of glasses and shades has the whisker shape too and would be
  // counted.
  const tips = partsOf(headWith("none"), "whisker").map((whisker) =>
    whisker.localToWorld(new Vector3(Math.sign(whisker.position.x) * 0.1, 0, 0)),
  );
  expect(tips).toHaveLength(6);
  for (const { x, y, z } of tips)
    expect(tips.some((tip) => tip.distanceTo({ x: -x, y, z }) < 1e-9)).toBe(true);
});

it("builds an unbroken tail that tapers, hangs down and rises again", () => {
  const body = new Group();
  buildTail(kit, body);
  const segments = body.children.map((segment) => ({
    size: segment.scale.x.toFixed(2),
    root: segment.localToWorld(new Vector3(0, -0.16, 0)),
    tip: segment.localToWorld(new Vector3(0, 0.16, 0)),
  }));
  expect(segments.map(({ size }) => size)).toEqual(["1.00", "0.82", "0.64", "0.46"]);
  // The angles from straight down are 1.05, 1.55, 2.05 and 2.55, and a segment rises once its
  // angle passes a quarter turn, about 1.57.
  expect(segments.map(({ root, tip }) => tip.y > root.y)).toEqual([false, false, true, true]);
  expect(segments.every(({ root, tip }) => tip.z < root.z)).toBe(true);
  // The slice shifts the index by one, so each root meets the tip before it. The overlap keeps
  // them 0.015 apart.
  const gaps = segments.slice(1).map(({ root }, index) => segments[index]?.tip.distanceTo(root) ?? 1);
  expect(Math.max(...gaps)).toBeLessThan(0.02);
});
