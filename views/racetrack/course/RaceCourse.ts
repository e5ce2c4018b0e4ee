import { Group, type Texture } from "three";
import { makeGlowTexture } from "../../kit/particles/glowTexture";
import { STALL_COUNT } from "./courseGeometry";

export class RaceCourse {
  readonly group = new Group();
  readonly glowTex = makeGlowTexture();
  readonly stalls = Array.from({ length: STALL_COUNT }, () => ({ load: 0, open: 0 }));
  /** The photo finish's flash and the crowd's flashbulbs. Set to at most 1, they fade by themselves. */
  flash = 0;
  crowdFlash = 0;
  winsPulse = 0;
  lossPulse = 0;

  constructor(signTex: Texture) {
    this.group.userData = { signTex };
  }

  pulseWins(): void {
    this.winsPulse = 1;
  }

  pulseLoss(): void {
    this.lossPulse = 1;
  }

  /** Of the stars and the crowd. */
  setPixelScale(_scale: number): void {}

  update(_dt: number, _time: number): void {}
}
