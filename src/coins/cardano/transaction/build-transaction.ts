import { BigNumber } from '#core/amounts/big-number.ts'
import {
  type CardanoAccount,
  type CardanoProtocolParams,
  fromDelegationRaw,
  getResources,
  getXpub,
} from '../account.ts'
import { getStakeCredential } from '../address/account-key.ts'
import { CardanoInvalidProtoParams, CardanoMemoExceededSizeError } from '../errors.ts'
import { getNetworkParameters, getSlotAt } from '../network-parameters.ts'
import { type CardanoTransaction, isMemoValid, MEMO_LABEL } from '../transaction.ts'
import { delegate, undelegate } from './delegate.ts'
import type { Draft, Payer } from './draft.ts'
import { buildBaseAddress, createLibraryTransaction, type LibraryTransaction } from './library.ts'
import { getPaidToken, payCoins, payEverything, payToken } from './pay.ts'

/** In slots, which are seconds. */
const LIFETIME = 7200
/** In milliseconds. No service makes a payment wait for years. */
const DAY = 24 * 3_600_000

/** What the device will sign: complete, with its fee and its change. `time` is the network's. */
export function buildTransaction(
  account: CardanoAccount,
  transaction: CardanoTransaction,
  time?: number,
): LibraryTransaction {
  const { utxos, internalCredentials, delegation: known } = getResources(account)
  const change = internalCredentials.find(({ isUsed }) => !isUsed)
  if (!change) throw new Error('cardano: the account has no unused change address')
  const { delegation, subAccountId } = transaction
  const payer: Payer = {
    utxos,
    stake: getStakeCredential(getXpub(account), account.index),
    change,
    delegation: delegation
      ? fromDelegationRaw(delegation)
      : delegation === null
        ? undefined
        : known,
    token: subAccountId ? getPaidToken(account, transaction) : undefined,
  }
  return buildForPayer(payer, transaction, account.currency.id, time)
}

export function buildForPayer(
  payer: Payer,
  transaction: CardanoTransaction,
  currencyId: string,
  time = Date.now(),
): LibraryTransaction {
  const { protocolParams: params, memo } = transaction
  if (!params || !areUsable(params)) throw new CardanoInvalidProtoParams()
  if (!isMemoValid(memo)) throw new CardanoMemoExceededSizeError()

  const network = getNetworkParameters(currencyId)
  const built = createLibraryTransaction(params)
  built.setTTL(getSlotAt(Math.min(time, Date.now() + DAY), network) + LIFETIME)
  if (memo) {
    const data = new Map([['msg', [memo]]])
    built.setAuxiliaryData({ metadata: [{ label: MEMO_LABEL, data }] })
  }
  const changeAddress = buildBaseAddress(network.networkId, payer.change, payer.stake)
  const complete = chooseBuilder(payer, transaction)
  complete({ ...payer, built, transaction, params, network, changeAddress })
  return built
}

function chooseBuilder(
  { token }: Payer,
  { mode, useAllAmount }: CardanoTransaction,
): (draft: Draft) => void {
  switch (mode) {
    case 'send':
      if (token) return payToken
      return useAllAmount ? payEverything : payCoins
    case 'delegate':
      return delegate
    case 'undelegate':
      return undelegate
    default:
      throw new Error('Invalid transaction mode')
  }
}

const neededParams = [
  'minFeeA',
  'minFeeB',
  'stakeKeyDeposit',
  'lovelacePerUtxoWord',
  'collateralPercent',
  'priceSteps',
  'priceMem',
  'maxTxSize',
  'maxValueSize',
  'utxoCostPerByte',
] as const

const areUsable = (params: CardanoProtocolParams): boolean =>
  neededParams.every(name => !new BigNumber(params[name] ?? Number.NaN).isNaN())
