import { GlassButton, type GlassButtonProps } from "#ui/glass/GlassButton";
import { IconButton, type IconButtonProps } from "../IconButton";
import { type SpendingPress, useSettledPress } from "./useSettledPress";

/**
 * For what spends, arms or removes at once. It can be pressed only after it has stood at its place, with its words, for
 * a second: the press of a moment before was meant for what was there then.
 */
export function SpendingButton({ disabled, amountUsd, effect, ...button }: GlassButtonProps & SpendingPress) {
  return <GlassButton {...button} {...useSettledPress({ disabled, amountUsd, effect })} />;
}

/** Submits its form of one field. Enter does so without it, and so needn't wait. */
export function SpendingSubmit(button: Omit<GlassButtonProps, "type" | "onClick">) {
  return <SpendingButton {...button} onClick={({ currentTarget }) => currentTarget.form?.requestSubmit()} />;
}

export function SpendingIconButton({ disabled, ...button }: IconButtonProps) {
  return <IconButton {...button} {...useSettledPress({ disabled })} />;
}
