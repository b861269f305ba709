// The chains that need rules of their own.

const ARBITRUM = 42161
export const SCROLL = 534352
export const ZKSYNC = 324

export const SEI_EVM = 1329
export const CELO = 42220
export const MONAD = 143
export const ZERO_GRAVITY = 16661

/** Their own contracts take stakes; Celo's belong to a family of its own. */
export const STAKING_CHAINS: ReadonlySet<number> = new Set([SEI_EVM, MONAD, ZERO_GRAVITY])

/** They pay for their data on Ethereum, beside the gas. */
export const OPTIMISM_STACK: ReadonlySet<number> = new Set([
  10, // OP Mainnet
  130, // Unichain
  252, // Fraxtal
  480, // World Chain
  1868, // Soneium
  8453, // Base
  34443, // Mode
  57073, // Ink
  81457, // Blast
  7777777, // Zora
  84532, // Base Sepolia
  11155420, // OP Sepolia
])

/** What is paid in on Ethereum arrives there as a transaction of the payer's own. */
export const DEPOSIT_CHAINS: ReadonlySet<number> = new Set([ARBITRUM, ...OPTIMISM_STACK])
