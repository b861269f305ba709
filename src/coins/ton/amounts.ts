// In nanotons, the smallest unit.

/** Travels with a jetton and pays for its way. */
export const JETTON_TRANSFER_COINS = 100_000_000n
/** What the wallet's contract takes at most for sending them. Without it, it sends nothing. */
export const JETTON_TRANSFER_GAS = 10_000_000n
export const MINIMUM_BALANCE_TO_SEND = 20_000_000n
