export const CREDITS = 'credits.aleo'

type ModeFacts = {
  /** The function of the program that has the coins. */
  calls: string
  /** As the device names it. */
  label: string
}

export const aleoModes = {
  transfer_public: { calls: 'transfer_public', label: 'Transfer Public' },
  transfer_private: { calls: 'transfer_private', label: 'Transfer Private' },
  convert_public_to_private: { calls: 'transfer_public_to_private', label: 'Shield' },
  convert_private_to_public: { calls: 'transfer_private_to_public', label: 'Unshield' },
  transfer_token_public: { calls: 'transfer_public', label: 'Transfer Token Public' },
  transfer_token_private: { calls: 'transfer_private', label: 'Transfer Token Private' },
  convert_token_public_to_private: { calls: 'transfer_public_to_private', label: 'Token Shield' },
  convert_token_private_to_public: { calls: 'transfer_private_to_public', label: 'Token Unshield' },
  bond_public: { calls: 'bond_public', label: 'Bond Public' },
  unbond_public: { calls: 'unbond_public', label: 'Unbond Public' },
  claim_unbond_public: { calls: 'claim_unbond_public', label: 'Claim Unbond Public' },
} as const satisfies Record<string, ModeFacts>

export type AleoMode = keyof typeof aleoModes

export function getFunctionNameForMode(mode: string): string {
  const facts: ModeFacts | undefined = aleoModes[mode as AleoMode]
  if (!facts) throw new Error(`aleo: unsupported transaction type: ${mode}`)
  return facts.calls
}

const getMode = (transaction: object): string => (transaction as { mode?: string }).mode ?? ''

/** Whether it spends coins that nobody else sees. */
export const hasPrivateSource = (transaction: object): boolean =>
  !!aleoModes[getMode(transaction) as AleoMode]?.calls.startsWith('transfer_private')

/** Whether it only moves coins between the account's two balances. */
export const isSelfTransfer = (transaction: object): boolean =>
  getMode(transaction).startsWith('convert_')
