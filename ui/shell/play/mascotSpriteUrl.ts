export { default as mascotSpriteUrl } from "./spritepelko.png";
