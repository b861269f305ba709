// In nanotons, the smallest unit.

/** Travels with a jetton and pays for its way. */
export const JETTON_TRANSFER_COINS = 100_000_000n
export const MINIMUM_BALANCE_TO_SEND = 20_000_000n
