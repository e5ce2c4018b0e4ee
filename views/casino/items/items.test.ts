/*
 * Flies items and pours chips by calling `update` with fixed time steps, so positions and counts
 * can be checked without a renderer. The flight tests share `launch`, whose callback returns the
 * item's parent at the moment of arrival. The chip tests read heights back from the instance
 * matrices and let a pile settle over many small frames.
 */
import { Group, Matrix4, Vector3 } from "three";
import { describe, expect, it, vi } from "vitest";
import { ChipPile } from "./ChipPile";
import { ItemFlights } from "./ItemFlights";

describe("ItemFlights", () => {
  function launch() {
    const flights = new ItemFlights(new Group());
    const item = new Group();
    const to = new Vector3(10, 0, 0);
    const onArrive = vi.fn(() => item.parent);
    item.scale.setScalar(2);
    flights.launch(item, { from: new Vector3(), to, seconds: 2, arc: 3, onArrive });
    // Changed after the launch, so the midpoint of 5, 3, 0 expected below holds only if the flight
    // keeps its own copy of the target.
    to.set(0, 0, 99);
    return { flights, item, onArrive };
  }

  it("flies an arc nose first, shrinks at its end, and arrives once it has left the scene", () => {
    const { flights, item, onArrive } = launch();
    flights.update(1);
    expect(item.position.toArray()).toEqual([5, 3, 0]);
    expect(item.getWorldDirection(new Vector3()).x).toBeCloseTo(1);
    flights.update(0.7);
    expect(item.scale.x).toBeCloseTo(2);
    // 1.85 of 2 seconds is 92.5% of the way. The scale is still full at 85% and half here, midway
    // through the last 15%.
    flights.update(0.15);
    expect(item.scale.x).toBeCloseTo(1);
    expect(onArrive).not.toHaveBeenCalled();
    flights.update(0.2);
    flights.update(0.2);
    // The single entry shows that the second update past the end doesn't call again, and its null
    // that the item had no parent by then.
    expect(onArrive.mock.results).toEqual([{ type: "return", value: null }]);
  });

  it("lets nothing arrive once cleared", () => {
    const { flights, item, onArrive } = launch();
    flights.clear();
    flights.update(5);
    expect([item.parent, flights.count, onArrive.mock.calls]).toEqual([null, 0, []]);
  });
});

describe("ChipPile", () => {
  // Element 13 of a column-major matrix is the translation along y.
  const heightOf = (pile: ChipPile, chip: number) => pile.mesh.getMatrixAt(chip, new Matrix4()).elements[13];
  const settle = (pile: ChipPile) => {
    for (let frame = 0; frame < 200; frame++) pile.update(0.02);
  };

  it("pours a twelfth of the missing chips a frame, and uploads nothing once they lie", () => {
    const pile = new ChipPile(0, 0);
    pile.set(110);
    const counts = [0, 1].map(() => {
      pile.update(0.02);
      return pile.mesh.count;
    });
    // 110 / 12 rounds up to 10, and the 100 still missing give 9 more.
    expect(counts).toEqual([10, 19]);
    settle(pile);
    const { version } = pile.mesh.instanceMatrix;
    settle(pile);
    expect([pile.mesh.count, pile.mesh.instanceMatrix.version]).toEqual([110, version]);
  });

  it("lands every chip of a flood, stops at its capacity and shrinks at once", () => {
    const pile = new ChipPile(3, 4);
    pile.add(5000);
    settle(pile);
    expect([pile.size, pile.mesh.count]).toEqual([900, 900]);
    for (const size of [900, 300, 1]) {
      pile.set(size);
      // No update runs between `set` and `top`, so the new height must hold at once. The topmost
      // chip has the index `size - 1`.
      expect(pile.top()).toMatchObject({
        x: 3,
        y: expect.closeTo((heightOf(pile, size - 1) ?? 0) + 0.15),
        z: 4,
      });
    }
  });
});
