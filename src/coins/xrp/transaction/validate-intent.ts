import { isValidClassicAddress } from 'ripple-address-codec'
import {
  FeeNotLoaded,
  NotEnoughBalanceBecauseDestinationNotCreated,
  NotEnoughSpendableBalance,
} from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { XrpDestinationTagRequired, XrpInvalidDestinationTag } from '../errors.ts'
import { getMemos, isDestinationTag, type XrpIntent } from '../intent.ts'
import { fetchAccountInfo, type XrpAccountInfo } from '../node/account-info.ts'
import { fetchNetworkInfo } from '../node/network-info.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: XrpIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const { recipient } = intent
  const fee = customFees?.value ?? 0n
  const [{ reserveBase }, recipientInfo] = await Promise.all([
    fetchNetworkInfo(context),
    isValidClassicAddress(recipient) ? fetchAccountInfo(context, recipient) : undefined,
  ])
  const recipientError = findRecipientError(intent, recipientInfo !== undefined)
  return checkIntent(intent, balances, customFees, {
    ...(fee === 0n
      ? { fee: new FeeNotLoaded() }
      : { amount: findBalanceError(intent, fee, reserveBase, balances, recipientInfo) }),
    recipient: recipientError,
    transaction: findTagError(intent, !recipientError && recipientInfo?.requireDestinationTag),
  })
}

function findBalanceError(
  { amount, asset }: XrpIntent,
  fee: bigint,
  reserveBase: bigint,
  balances: Balance[],
  recipient: XrpAccountInfo | undefined,
): Error | undefined {
  const native = balances.find(balance => balance.asset.type === 'native')
  if (!native) throw new Error('The balances lack the coin itself')
  // An address that nobody has funded yet has no reserve locked.
  const reserve = native.locked || reserveBase
  if (amount + fee > native.value - reserve) {
    const minimumAmount = writeAssetAmount(asset, reserve)
    return new NotEnoughSpendableBalance(undefined, { minimumAmount })
  }
  if (recipient?.isNewAccount && amount < reserveBase) {
    const minimalAmount = writeAssetAmount(asset, reserveBase)
    return new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount })
  }
}

function findTagError(intent: XrpIntent, isRequired = false): Error | undefined {
  const tag = getMemos(intent).get('destinationTag')
  if (tag === undefined) return isRequired ? new XrpDestinationTagRequired() : undefined
  return isDestinationTag(tag) ? undefined : new XrpInvalidDestinationTag()
}
