import { BigNumber } from '#core/amounts/big-number.ts'
import { AccountNeedResync } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { KeyCredential } from './address/account-key.ts'

export type CardanoCredential = KeyCredential & {
  /** The chain has a transaction from or to it. It stays so for ever. */
  isUsed: boolean
}

export type CardanoToken = {
  policyId: string
  /** In hexadecimal. */
  assetName: string
  amount: BigNumber
}

/** An output that nobody has spent. */
export type CardanoUtxo = {
  hash: string
  index: number
  /** In hexadecimal. */
  address: string
  amount: BigNumber
  tokens: CardanoToken[]
  paymentCredential: CardanoCredential
}

export type CardanoDelegation = {
  /** Whether the stake key is registered. */
  status: boolean
  /** Lovelace that come back when it leaves. */
  deposit: string
  /** In hexadecimal. */
  poolId?: string
  ticker?: string
  name?: string
  /** Somebody has the account's vote. Rewards can be taken out only then. */
  hasVote: boolean
  /** Of whom has the vote; to abstain has none. */
  dRepHex?: string
  /** Lovelace that wait. */
  rewards: BigNumber
}

/** A key leaves only without rewards, and they leave only if a payment before has given the vote away. */
export const mustVoteFirst = ({ rewards, hasVote }: CardanoDelegation): boolean =>
  rewards.gt(0) && !hasVote

/** The chain's rules of the day. Numbers may come as decimal texts. */
export type CardanoProtocolParams = {
  minFeeA: string | number
  minFeeB: string | number
  stakeKeyDeposit: string | number
  lovelacePerUtxoWord: string | number
  collateralPercent: string | number
  priceSteps: string | number
  priceMem: string | number
  maxTxSize: string | number
  maxValueSize: string | number
  utxoCostPerByte: string | number
  minFeeRefScriptCostPerByte: string | number
  languageView: unknown
}

export type CardanoResources = {
  /** Both lists by index, without gaps. */
  externalCredentials: CardanoCredential[]
  internalCredentials: CardanoCredential[]
  delegation?: CardanoDelegation
  utxos: CardanoUtxo[]
  protocolParams: CardanoProtocolParams
}

export type CardanoAccount = Account & { cardanoResources?: CardanoResources }

export function getResources({ cardanoResources }: CardanoAccount): CardanoResources {
  if (!cardanoResources) throw new AccountNeedResync()
  return cardanoResources
}

export function getXpub({ xpub }: CardanoAccount): string {
  if (!xpub) throw new Error('Account xpub is missing')
  return xpub
}

export const isOwnKey = (
  { externalCredentials, internalCredentials }: CardanoResources,
  key: string | undefined,
): boolean =>
  [...externalCredentials, ...internalCredentials].some(credential => credential.key === key)

type TextAmount<Value, Name extends keyof Value> = Omit<Value, Name> & Record<Name, string>
export type CardanoDelegationRaw = TextAmount<CardanoDelegation, 'rewards'>
type UtxoRaw = Omit<TextAmount<CardanoUtxo, 'amount'>, 'tokens'> & {
  tokens: TextAmount<CardanoToken, 'amount'>[]
}
type ResourcesRaw = Omit<CardanoResources, 'delegation' | 'utxos'> & {
  delegation?: CardanoDelegationRaw
  utxos: UtxoRaw[]
}
type CardanoAccountRaw = AccountRaw & { cardanoResources?: ResourcesRaw }

export const cardanoAccountRawHooks: AccountRawHooks<CardanoAccount> = {
  assignToAccountRaw({ cardanoResources }, raw: CardanoAccountRaw) {
    if (!cardanoResources) return
    const { delegation, utxos } = cardanoResources
    raw.cardanoResources = {
      ...cardanoResources,
      delegation: delegation && toDelegationRaw(delegation),
      utxos: utxos.map(utxo => ({
        ...utxo,
        amount: utxo.amount.toFixed(),
        tokens: utxo.tokens.map(token => ({ ...token, amount: token.amount.toFixed() })),
      })),
    }
  },
  assignFromAccountRaw({ cardanoResources }: CardanoAccountRaw, account) {
    if (!cardanoResources) return
    const { delegation, utxos } = cardanoResources
    account.cardanoResources = {
      ...cardanoResources,
      delegation: delegation && fromDelegationRaw(delegation),
      utxos: utxos.map(utxo => ({
        ...utxo,
        amount: new BigNumber(utxo.amount),
        tokens: utxo.tokens.map(token => ({ ...token, amount: new BigNumber(token.amount) })),
      })),
    }
  },
}

export const toDelegationRaw = (delegation: CardanoDelegation): CardanoDelegationRaw => ({
  ...delegation,
  rewards: delegation.rewards.toFixed(),
})

export const fromDelegationRaw = (raw: CardanoDelegationRaw): CardanoDelegation => ({
  ...raw,
  rewards: new BigNumber(raw.rewards),
})
