/** In lower case. The registry has this address on every Celo chain. */
export const contracts = {
  registry: '0x000000000000000000000000000000000000ce10',
  accounts: '0x7d21685c17607338b313a7174bab6620bad0aab7',
  lockedGold: '0x6cc083aed9e3ebe302a6336dbc7c921c9f03349e',
  election: '0x8d6677192144292870907e3fa8a5527fe55a7ff6',
} as const

/** The validator groups that can be voted for, and what others gave them. */
export const groups = [
  { address: '0x0861a61Bf679A30680510EcC238ee43B82C5e843', name: 'Green Meadow', votes: 120_000n },
  { address: '0x481EAdE762d6D0b49580189B78709c9347b395bf', name: 'Blue Harbour', votes: 450_000n },
  { address: '0x89D5bD54C43ddD10905A030dC6fF02293c4DB9c0', name: '', votes: 80_000n },
]
