/*
 * Keeps one three.js material for each distinct look, so equal requests share an instance until
 * the whole cache is disposed of.
 */
import { MeshStandardMaterial } from "three";
import type { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import { softenHighlights } from "../softenHighlights";

export type FigureBuilder = MeshBuilder<undefined>;

export interface Finish {
  emissive?: string;
  emissiveIntensity?: number;
  roughness?: number;
  metalness?: number;
}

const materials = new Map<string, MeshStandardMaterial>();

/** Shared by every figure that asks for the same look. */
export function figureMaterial(color: string, finish: Finish = {}): MeshStandardMaterial {
  const look = {
    color,
    emissive: "#000000",
    emissiveIntensity: 0,
    roughness: 0.55,
    metalness: 0.05,
    ...finish,
  };
  // The defaults come first and fix the order of the properties, so finishes that list theirs
  // differently still give the same key.
  const key = JSON.stringify(look);
  const material =
    materials.get(key) ??
    Object.assign(new MeshStandardMaterial(look), { onBeforeCompile: softenHighlights });
  materials.set(key, material);
  return material;
}

export function disposeFigureMaterials(): void {
  for (const material of materials.values()) material.dispose();
  // Without this, later requests would get a disposed material back.
  materials.clear();
}
