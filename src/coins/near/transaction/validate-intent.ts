import {
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  extendStatus,
  findStakedAmount,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isImplicitNearAccount, isValidNearAddress } from '../address.ts'
import {
  NearActivationFeeNotCovered,
  NearNewAccountWarning,
  NearNewNamedAccountError,
  NearNotEnoughAvailable,
  NearNotEnoughStaked,
  NearRecommendUnstake,
  NearStakingThresholdNotMet,
  NearUseAllAmountStakeWarning,
} from '../errors.ts'
import { nearAccountExists } from '../node/ask-node.ts'
import { fetchNearProtocolConfig } from '../node/protocol-costs.ts'
import { STAKING_THRESHOLD } from '../staking/limits.ts'

export const validateIntent = (
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus | Promise<IntentStatus> =>
  intent.type === 'send'
    ? validateNearSend(context, intent, balances, customFees)
    : validateNearStaking(intent, balances, customFees)

async function validateNearSend(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  fees: Fees | undefined,
): Promise<IntentStatus> {
  const { useAllAmount, recipient, sender } = intent
  const { isNew, ...problems } = await checkNearRecipient(context, intent)
  const status = checkIntent(intent, balances, fees, { recipient: problems.error })
  const cost = isNew ? await getNewAccountCost(context) : 0n
  const formattedNewAccountStorageCost = writeAssetAmount(intent.asset, cost)
  const isTooLittle = status.amount > 0n && status.amount < cost && !status.errors.amount
  return extendStatus(status, {
    errors: {
      amount: isTooLittle
        ? new NearActivationFeeNotCovered('', { formattedNewAccountStorageCost })
        : undefined,
    },
    warnings: {
      recipient:
        recipient === sender
          ? new InvalidAddressBecauseDestinationIsAlsoSource()
          : isNew && !problems.error
            ? new NearNewAccountWarning('', { formattedNewAccountStorageCost })
            : undefined,
      amount:
        useAllAmount && balances.some(({ stake }) => stake)
          ? new NearRecommendUnstake()
          : undefined,
    },
  })
}

async function checkNearRecipient(
  context: CoinApiContext,
  { recipient, asset }: Intent,
): Promise<{ isNew: boolean; error?: Error }> {
  if (!recipient) return { isNew: false, error: new RecipientRequired() }
  if (!isValidNearAddress(recipient)) {
    const currencyName = asset.name ?? ''
    return { isNew: false, error: new InvalidAddress(undefined, { currencyName }) }
  }
  if (await nearAccountExists(context, recipient)) return { isNew: false }
  return isImplicitNearAccount(recipient)
    ? { isNew: true }
    : { isNew: true, error: new NearNewNamedAccountError() }
}

const NEW_ACCOUNT_BYTES = 182n

async function getNewAccountCost(context: CoinApiContext): Promise<bigint> {
  const { storageCost, accountCreationCharge } = await fetchNearProtocolConfig(context)
  const storage = storageCost * NEW_ACCOUNT_BYTES
  return storage > accountCreationCharge ? storage : accountCreationCharge
}

function validateNearStaking(
  stake: Intent,
  balances: Balance[],
  fees: Fees | undefined,
): IntentStatus {
  const { type, recipient, asset, useAllAmount } = stake
  // Stakes are counted by their pool.
  const intent = { ...stake, valAddress: recipient }
  const status = checkIntent(intent, balances, fees, {
    recipient: recipient ? undefined : new RecipientRequired(),
  })
  const { amount, estimatedFees } = status
  const canPay = readFunds(intent, balances).coins >= estimatedFees
  const TooMuch = tooMuch[type]
  const threshold = writeAssetAmount(asset, STAKING_THRESHOLD + 10n)
  const problem =
    canPay && TooMuch && amount > findStakedAmount(intent, balances)
      ? new TooMuch()
      : amount > 0n && amount < STAKING_THRESHOLD && !status.errors.amount
        ? new NearStakingThresholdNotMet('', { threshold })
        : undefined
  const isEverything = type === 'stake' && useAllAmount && !problem && !status.errors.amount
  return extendStatus(status, {
    errors: { amount: problem },
    warnings: { amount: isEverything ? new NearUseAllAmountStakeWarning() : undefined },
  })
}

const tooMuch: Partial<Record<string, typeof NearNotEnoughStaked>> = {
  unstake: NearNotEnoughStaked,
  withdraw: NearNotEnoughAvailable,
}
