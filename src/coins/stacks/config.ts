import { getEnv } from '#core/env/env.ts'

/** Stands for whoever the user has not named yet; nothing is ever sent there. */
export const STACKS_ESTIMATION_RECIPIENT = 'SP3KS7VMY2ZNE6SB88PHR4SKRK2EEPHS8N8MCCBR9'

const networks = ['mainnet', 'testnet', 'devnet', 'mocknet'] as const

export const getStacksNetwork = () =>
  networks.find(name => name === getEnv('API_STACKS_NETWORK')) ?? 'mainnet'
