import { bytesToHex } from '@noble/hashes/utils.js'
import { address, Transaction, types, utils } from '@stricahq/typhonjs'
import { BigNumber } from '#core/amounts/big-number.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import type { CardanoProtocolParams, CardanoToken } from '../account.ts'
import type { KeyCredential } from '../address/account-key.ts'
import { CardanoInvalidProtoParams } from '../errors.ts'

// The only file that sees the types of the library's own numbers and bytes.

export type LibraryTransaction = Transaction
export type LibraryAddress = types.CardanoAddress
export type LibraryInput = types.Input
type LibraryNumber = types.Token['amount']
type LibraryToken = types.Token

export const toLibraryNumber = (amount: BigNumber.Value): LibraryNumber =>
  new BigNumber(amount) as unknown as LibraryNumber

export const fromLibraryNumber = (amount: LibraryNumber): BigNumber =>
  new BigNumber(amount.toFixed())

/** Of one token. An output holds less than 2^64, and the library would fill one after the other. */
const TOO_MANY_UNITS = 1e22

export const toLibraryTokens = (tokens: CardanoToken[]): LibraryToken[] =>
  tokens.map(token => {
    if (!token.amount.lt(TOO_MANY_UNITS)) throw new UntrueChainData()
    return { ...token, amount: toLibraryNumber(token.amount) }
  })

const fromLibraryTokens = (tokens: LibraryToken[]): CardanoToken[] =>
  tokens.map(token => ({ ...token, amount: fromLibraryNumber(token.amount) }))

// The library takes no other bytes, and the build brings them into the page.
// biome-ignore lint/style/noRestrictedGlobals: see above
const toBuffer = (hex: string) => Buffer.from(hex, 'hex')

export const addWitness = (built: Transaction, publicKey: Uint8Array, signature: string): void =>
  built.addWitness({
    publicKey: toBuffer(bytesToHex(publicKey)),
    signature: toBuffer(signature),
  })

export function createLibraryTransaction(params: CardanoProtocolParams): Transaction {
  const { maxTxSize, languageView } = params
  const protocolParams = {
    minFeeA: toLibraryNumber(params.minFeeA),
    minFeeB: toLibraryNumber(params.minFeeB),
    stakeKeyDeposit: toLibraryNumber(params.stakeKeyDeposit),
    utxoCostPerByte: toLibraryNumber(params.utxoCostPerByte),
    collateralPercent: toLibraryNumber(params.collateralPercent),
    priceSteps: toLibraryNumber(params.priceSteps),
    priceMem: toLibraryNumber(params.priceMem),
    minFeeRefScriptCostPerByte: toLibraryNumber(params.minFeeRefScriptCostPerByte ?? 0),
    maxTxSize: Number(maxTxSize),
    maxValueSize: readValueSize(params),
    languageView: languageView as types.LanguageView,
  }
  return new Transaction({ protocolParams })
}

/** The path lets the library tell which keys must sign. */
function toLibraryCredential({ key, path }: KeyCredential): types.HashCredential {
  const bipPath = { purpose: 1852, coin: 1815, ...path }
  return { hash: toBuffer(key), type: types.HashType.ADDRESS, bipPath }
}

export const buildBaseAddress = (
  networkId: number,
  payment: KeyCredential,
  stake: KeyCredential,
): LibraryAddress =>
  new address.BaseAddress(networkId, toLibraryCredential(payment), toLibraryCredential(stake))

export const buildRewardAddress = (networkId: number, stake: KeyCredential) =>
  new address.RewardAddress(networkId, toLibraryCredential(stake))

export const parseAddress = (hex: string): LibraryAddress => utils.getAddressFromHex(toBuffer(hex))

/** The address of an output that the account's key can spend. */
export function parseOwnAddress(hex: string, payment: KeyCredential): types.ShelleyAddress {
  const parsed = utils.getAddressFromHex(toBuffer(hex)) as types.ShelleyAddress
  Object.assign(parsed.paymentCredential, toLibraryCredential(payment))
  return parsed
}

/** Of an output with these tokens. The library counts with the longest number of coins. */
export function getLeastCoins(
  to: LibraryAddress,
  tokens: CardanoToken[],
  utxoCostPerByte: string | number,
): BigNumber {
  const output = { address: to, amount: toLibraryNumber(0), tokens: toLibraryTokens(tokens) }
  const cost = toLibraryNumber(utxoCostPerByte)
  return fromLibraryNumber(utils.calculateMinUtxoAmountBabbage(output, cost))
}

/** One output holds only so many tokens. */
export const splitTokens = (
  tokens: CardanoToken[],
  params: CardanoProtocolParams,
): CardanoToken[][] =>
  utils.getMaximumTokenSets(toLibraryTokens(tokens), readValueSize(params)).map(fromLibraryTokens)

/** In bytes: any single token fits. */
const LEAST_VALUE_SIZE = 200

/** Where no token fits, the library would look for a way to split them for ever. */
function readValueSize({ maxValueSize }: CardanoProtocolParams): number {
  const size = Number(maxValueSize)
  if (!(size >= LEAST_VALUE_SIZE)) throw new CardanoInvalidProtoParams()
  return size
}

const always = { type: types.DRepType.ABSTAIN, key: undefined }

export const certificates = {
  register: (stake: KeyCredential, deposit: BigNumber.Value): types.Certificate => ({
    type: types.CertificateType.STAKE_KEY_REGISTRATION,
    cert: { stakeCredential: toLibraryCredential(stake), deposit: toLibraryNumber(deposit) },
  }),
  delegate: (stake: KeyCredential, poolHash: string): types.Certificate => ({
    type: types.CertificateType.STAKE_DELEGATION,
    cert: { stakeCredential: toLibraryCredential(stake), poolHash },
  }),
  leave: (stake: KeyCredential, deposit: BigNumber.Value): types.Certificate => ({
    type: types.CertificateType.STAKE_KEY_DE_REGISTRATION,
    cert: { stakeCredential: toLibraryCredential(stake), deposit: toLibraryNumber(deposit) },
  }),
  abstain: (stake: KeyCredential): types.Certificate => ({
    type: types.CertificateType.VOTE_DELEGATION,
    cert: { stakeCredential: toLibraryCredential(stake), dRep: always },
  }),
}
