import {
  AlreadyDone,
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
import type {
  Asset,
  Balance,
  CoinApiContext,
  Fees,
  Intent,
  IntentStatus,
} from '#core/model/coin-api.ts'
import { readAddress, toAccountAddress } from '../address.ts'
import { BASE_FEE, BASE_RESERVE } from '../config.ts'
import {
  StellarAssetNotAccepted,
  StellarAssetNotFound,
  StellarAssetRequired,
  StellarFeeSmallerThanBase,
  StellarFeeSmallerThanRecommended,
  StellarMemoRequired,
  StellarMuxedAccountNotExist,
  StellarNotEnoughNativeBalanceToAddTrustline,
  StellarSourceHasMultiSign,
  StellarWrongMemoFormat,
} from '../errors.ts'
import { getMemo, isMemoValid } from '../memo.ts'
import {
  type AccountRecord,
  fetchRecentAccount,
  type Holding,
  listHoldings,
} from '../node/accounts.ts'
import { fetchFeeStats } from '../node/fees.ts'
import { LARGEST_AMOUNT } from './encode-transaction.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const [sender, problems, { recommendedFee }] = await Promise.all([
    fetchRecentAccount(context, intent.sender),
    intent.type === 'changeTrust'
      ? checkTrust(context, intent, balances, customFees)
      : checkPayment(context, intent),
    fetchFeeStats(context),
  ])
  const isTooLow = customFees && customFees.value < BASE_FEE
  const isAlone = !sender || signsAlone(sender, intent.sender)
  const status = checkIntent(intent, balances, customFees, {
    ...problems,
    fees: isTooLow ? new StellarFeeSmallerThanBase() : undefined,
    ...(!isAlone && { sender: new StellarSourceHasMultiSign() }),
  })
  const isSlow = customFees && !isTooLow && customFees.value < recommendedFee
  const fees = isSlow ? new StellarFeeSmallerThanRecommended() : undefined
  return extendStatus(status, { warnings: { fees } })
}

/** Other keys than the device's may own the account. */
function signsAlone({ signers, thresholds }: AccountRecord, address: string): boolean {
  const { weight = 0 } = signers.find(({ key }) => key === address) ?? {}
  return weight > 0 && weight >= thresholds.med_threshold
}

async function checkTrust(
  context: CoinApiContext,
  { asset, sender }: Intent,
  balances: Balance[],
  fees: Fees | undefined,
): Promise<Problems> {
  const { assetReference, assetOwner } = asset
  if (!assetReference || !assetOwner) return { asset: new StellarAssetRequired() }
  const account = await fetchRecentAccount(context, sender)
  const holding = account && findHolding(account, asset)
  // Another wallet may have set a lower limit, which this one raises.
  const isWhole = holding && holding.value + holding.room >= LARGEST_AMOUNT
  if (isWhole) return { asset: new AlreadyDone() }
  const isIssued = !!(await fetchRecentAccount(context, assetOwner))
  const { coins } = readFunds({ asset }, balances)
  const isShort = coins < BASE_RESERVE + (fees?.value ?? 0n)
  return {
    asset: isIssued ? undefined : new StellarAssetNotFound(),
    amount: isShort ? new StellarNotEnoughNativeBalanceToAddTrustline() : undefined,
  }
}

async function checkPayment(context: CoinApiContext, intent: Intent): Promise<Problems> {
  const { recipient, asset } = intent
  const address = readAddress(recipient)
  const wrong = findRecipientError(
    { ...intent, recipient: toAccountAddress(recipient) },
    address !== undefined,
  )
  const memo = getMemo(intent)
  const transaction = isMemoValid(memo) ? undefined : new StellarWrongMemoFormat()
  if (wrong) return { recipient: wrong, transaction }

  const account = await fetchRecentAccount(context, toAccountAddress(recipient))
  const isNumbered = address?.id !== undefined
  if (!account && isNumbered) return { recipient: new StellarMuxedAccountNotExist(), transaction }
  const needsMemo = !isNumbered && account?.data['config.memo_required'] === YES
  const isMissing = needsMemo && memo.type === 'NO_MEMO'
  return {
    ...(asset.type === 'native'
      ? { amount: account ? undefined : findOpeningError(intent) }
      : { recipient: findAssetError(intent, account) }),
    transaction: isMissing ? new StellarMemoRequired() : transaction,
  }
}

/** "1" in base64. */
const YES = 'MQ=='

/** The first payment to an address opens its account, which has to keep a reserve. */
function findOpeningError({ amount, asset }: Intent): Error | undefined {
  const least = 2n * BASE_RESERVE
  if (amount === 0n || amount >= least) return undefined
  return new NotEnoughBalanceBecauseDestinationNotCreated(undefined, {
    minimalAmount: writeAssetAmount(asset, least),
  })
}

const findHolding = (
  account: AccountRecord,
  { assetReference, assetOwner }: Asset,
): Holding | undefined =>
  listHoldings(account).find(
    ({ asset }) => asset.assetReference === assetReference && asset.assetOwner === assetOwner,
  )

/** The issuer takes back whatever it has issued. */
function findAssetError(
  { recipient, amount, asset }: Intent,
  account: AccountRecord | undefined,
): Error | undefined {
  const { assetReference: code, assetOwner: issuer, name = code ?? '' } = asset
  if (account && toAccountAddress(recipient) === issuer) return undefined
  const holding = account && findHolding(account, asset)
  const isAccepted = holding && holding.room > 0n && holding.room >= amount
  return isAccepted ? undefined : new StellarAssetNotAccepted(undefined, { asset: name })
}
