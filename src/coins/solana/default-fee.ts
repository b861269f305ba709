/** In lamports: what one signature costs. */
export const DEFAULT_SOLANA_FEE = 5000n
