// Codes of the Ethereum app that are written down nowhere: chosen freely, never tried with a real
// device. What depends on them is refused there until someone checks them.

/** Instructions that no known command uses. */
export const unverifiedInstructions = {
  setPlugin: 0x3a,
  provideNft: 0x3c,
  provideEnumValue: 0x3e,
  provideProxy: 0x40,
} as const

/** The kind of a filter for typed data, sent as P2. */
export const filterCodes = {
  activation: 0,
  'message-info': 1,
  'discarded-path': 2,
  datetime: 3,
  raw: 4,
  'trusted-name': 5,
  token: 6,
  amount: 7,
  'calldata-info': 8,
  'calldata-value': 9,
  'calldata-callee': 10,
  'calldata-chain-id': 11,
  'calldata-selector': 12,
  'calldata-amount': 13,
  'calldata-spender': 14,
} as const
export type FilterKind = keyof typeof filterCodes

/** What a part of a network's description holds, sent as P2. */
export const networkCodes = { configuration: 0, icon: 1 } as const
/** What a descriptor of a Safe account tells, sent as P2. */
export const safeCodes = { account: 0, signer: 1 } as const

export const presenceCodes = { None: 0, Present: 1, VerifyingContract: 2 } as const

/** What a token of StarkEx is. */
export const starkQuantizationTypes = {
  eth: 1,
  erc20: 2,
  erc721: 3,
  erc20mintable: 4,
  erc721mintable: 5,
} as const
