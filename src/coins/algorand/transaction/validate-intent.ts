import {
  AlreadyDone,
  ClaimRewardsFeesWarning,
  NotEnoughBalanceBecauseDestinationNotCreated,
} from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  extendStatus,
  findRecipientError,
  type Problems,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { readAddress } from '../address.ts'
import { BASE_RESERVE, MEMO_MAX_LENGTH } from '../config.ts'
import {
  AlgorandAccountRekeyed,
  AlgorandASANotOptInInRecipient,
  AlgorandAssetRequired,
  AlgorandMemoExceededSizeError,
  AlgorandNoRewards,
  AlgorandNotEnoughToAcceptAsset,
  AlgorandWrongAssetAccount,
} from '../errors.ts'
import { type AccountRecord, fetchRecentAccount, fetchRecentHolding } from '../node/accounts.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const { type, sender, memo } = intent
  const fee = customFees?.value ?? 0n
  const account = await fetchRecentAccount(context, sender)
  const rewards = BigInt(account['pending-rewards'])
  const status = checkIntent(intent, balances, customFees, {
    ...(await checkMode(context, intent, balances, { fee, rewards })),
    sender: ownsItself(account, sender) ? undefined : new AlgorandAccountRekeyed(),
    transaction: isAlgorandMemoValid(memo?.value) ? undefined : new AlgorandMemoExceededSizeError(),
  })
  const isLoss = type === 'claimReward' && rewards > 0n && fee > rewards
  const claimReward = isLoss ? new ClaimRewardsFeesWarning() : undefined
  return extendStatus(status, { warnings: { claimReward } })
}

async function checkMode(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { fee, rewards }: { fee: bigint; rewards: bigint },
): Promise<Problems> {
  if (intent.type === 'optIn') return checkConsent(context, intent, balances, fee)
  if (intent.type === 'send') return checkPayment(context, intent)
  return { rewards: rewards > 0n ? undefined : new AlgorandNoRewards() }
}

/** In bytes. */
export const isAlgorandMemoValid = (memo = ''): boolean =>
  new TextEncoder().encode(memo).length <= MEMO_MAX_LENGTH

/** Whoever has given the account to another key can no longer sign for it with its own. */
const ownsItself = ({ 'auth-addr': owner }: AccountRecord, address: string): boolean =>
  !owner || owner === address

async function checkPayment(context: CoinApiContext, intent: Intent): Promise<Problems> {
  const { recipient, asset, amount } = intent
  if (asset.type === 'token') return { amount: new AlgorandWrongAssetAccount() }
  const wrong = findRecipientError(intent, readAddress(recipient) !== undefined)
  if (wrong) return { recipient: wrong }
  if (asset.assetReference) {
    const holding = await fetchRecentHolding(context, recipient, asset.assetReference)
    const isAccepted = holding && !holding['is-frozen']
    return { recipient: isAccepted ? undefined : new AlgorandASANotOptInInRecipient() }
  }
  if (amount === 0n || amount >= BASE_RESERVE) return {}
  const { amount: held } = await fetchRecentAccount(context, recipient)
  if (BigInt(held) > 0n) return {}
  const minimalAmount = writeAssetAmount(asset, BASE_RESERVE)
  return { amount: new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount }) }
}

/** Each asset that the account accepts binds some of its coins. */
async function checkConsent(
  context: CoinApiContext,
  { asset, sender }: Intent,
  balances: Balance[],
  fee: bigint,
): Promise<Problems> {
  const { assetReference: id } = asset
  if (!id) return { assetId: new AlgorandAssetRequired('Asset Id is not set') }
  const holding = await ifTold(fetchRecentHolding(context, sender, id))
  const { coins } = readFunds({ asset }, balances)
  return {
    assetId: holding ? new AlreadyDone() : undefined,
    amount: coins < BASE_RESERVE + fee ? new AlgorandNotEnoughToAcceptAsset() : undefined,
  }
}
