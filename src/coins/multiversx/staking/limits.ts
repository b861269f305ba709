/** The least that can be staked, taken back, or left with a provider. */
export const ONE_EGLD = 10n ** 18n
