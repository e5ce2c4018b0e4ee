/*
 * Checks planWalletSave from both sides: what is sent for a valid entry, and which refusal an
 * invalid or unchanged one gets. Each row gives the typed key, the typed deposit wallet and the
 * saved status.
 */
import { describe, expect, it } from "vitest";
import type { CredentialStatus } from "#model/engine/credentials";
import { planWalletSave } from "./planWalletSave";

/**
 * 64 digits in mixed case, since both cases are valid hex.
 */
const digits = "Ab".repeat(32);
const deposit = `0x${"Cd".repeat(20)}`;
const bare = { signatureType: 0, env: "mainnet" };
/**
 * A deposit wallet turns the signature type from 0 to 3.
 */
const withDeposit = { funder: deposit, signatureType: 3, env: "mainnet" };

const saved = (funder?: string) => ({ hasWalletKey: true, funder }) as CredentialStatus;

describe("saving a wallet", () => {
  it.each([
    [`0x${digits}`, "", null, { privateKey: `0x${digits}`, ...bare }, "Wallet saved. Verifying…"],
    [
      ` ${digits}\n`,
      ` ${deposit} `,
      saved(),
      { privateKey: digits, ...withDeposit },
      "Wallet saved. Verifying…",
    ],
    ["", deposit, saved(), withDeposit, "Deposit wallet updated. Verifying…"],
    ["", " ", saved(deposit), bare, "Deposit wallet cleared. Verifying…"],
  ])("key %j with deposit wallet %j is sent", (key, depositWallet, wallet, request, savedText) => {
    // Compares only the named fields, so refusedText isn't checked here.
    expect(planWalletSave({ key, depositWallet }, wallet)).toMatchObject({ request, savedText });
  });

  // The capital X fails, as do 63 and 65 digits. In the "no key" row both entries are bad, and the
  // address, one digit short, is reported because it is checked first.
  it.each([
    [`0X${digits}`, "", null, /^Paste a 64-character/],
    [digits.slice(1), "", null, /^Paste a 64-character/],
    [`${digits}0`, "", saved(), /^Paste a 64-character/],
    ["", "", null, /^Paste a 64-character/],
    ["", deposit, null, /^Paste a 64-character/],
    ["no key", deposit.slice(0, -1), null, /^Deposit wallet address must be/],
    ["", "", saved(), /^Nothing to update/],
    ["", deposit, saved(deposit), /^Nothing to update/],
  ])("key %j with deposit wallet %j is not", (key, depositWallet, wallet, refusal) => {
    expect(planWalletSave({ key, depositWallet }, wallet)).toEqual({
      refusal: expect.stringMatching(refusal),
    });
  });
});
