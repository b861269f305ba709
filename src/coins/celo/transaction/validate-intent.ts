import { evmCoinApi } from '#coins/evm/coin-api.ts'
import type { EvmIntent } from '#coins/evm/intent.ts'
import {
  AmountRequired,
  NotEnoughBalance,
  NotEnoughGas,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { findFeeToken } from '../node/fee-currencies.ts'
import { findStakingType, getGroup } from '../staking/staking-call.ts'
import type { CeloFeeParameters } from './craft-transaction.ts'

export async function validateCeloIntent(
  context: CoinApiContext,
  intent: EvmIntent,
  balances: Balance[],
  customFees: Fees = { value: 0n },
): Promise<IntentStatus> {
  const { feeCurrency }: CeloFeeParameters = customFees.parameters ?? {}
  const available = balances.map(({ locked = 0n, ...entry }) => ({
    ...entry,
    value: entry.value - locked,
  }))
  const fees = { value: customFees.value, feeCurrency }
  const status = findStakingType(intent)
    ? validateCeloStakingIntent(intent, available, fees)
    : await validatePayment(context, intent, available, fees)
  return feeCurrency ? checkTokenFee(intent, available, status, feeCurrency) : status
}

type CeloFees = { value: bigint; feeCurrency?: string }

function validateCeloStakingIntent(
  intent: EvmIntent,
  balances: Balance[],
  { value: fees, feeCurrency }: CeloFees,
): IntentStatus {
  const { type } = intent
  const { needsGroup, hasAmount, value } = findStakingType(intent) ?? {}
  const amount = hasAmount ? intent.amount : 0n
  const locked = value?.(intent) ?? 0n
  const totalSpent = locked + (feeCurrency ? 0n : fees)
  const errors: Record<string, Error> = {}
  if (needsGroup && !getGroup(intent))
    errors.recipient = new RecipientRequired(
      `celo: ${type} requires a validator group (valAddress)`,
    )
  if (hasAmount && amount <= 0n)
    errors.amount = new AmountRequired(`celo: ${type} requires a positive amount`)
  else if (totalSpent > getCoins(balances)) {
    if (locked === 0n)
      errors.fees = new NotEnoughGas('celo: insufficient CELO balance to cover the network fees')
    else
      errors.amount = new NotEnoughBalance(
        'celo: insufficient CELO balance for this staking operation',
      )
  }
  return { errors, warnings: {}, estimatedFees: fees, amount, totalSpent }
}

/** As on every EVM chain. Fees that a token pays need no coins, and compare with no amount of them. */
async function validatePayment(
  context: CoinApiContext,
  intent: EvmIntent,
  balances: Balance[],
  { value, feeCurrency }: CeloFees,
): Promise<IntentStatus> {
  if (!feeCurrency)
    return evmCoinApi.validateIntent(context, intent, balances, { customFees: { value } })
  const lent = balances.map(entry =>
    entry.asset.type === 'native' ? { ...entry, value: entry.value + value } : entry,
  )
  const status = await evmCoinApi.validateIntent(context, intent, lent, { customFees: { value } })
  const { feeTooHigh: _compared, ...warnings } = status.warnings
  const fees = intent.asset.type === 'native' ? value : 0n
  return { ...status, warnings, totalSpent: status.totalSpent - fees }
}

function checkTokenFee(
  { asset }: EvmIntent,
  balances: Balance[],
  status: IntentStatus,
  feeCurrency: string,
): IntentStatus {
  const contract = findFeeToken(feeCurrency)?.contractAddress ?? feeCurrency.toLowerCase()
  const isFeeToken = ({ assetReference }: Balance['asset']) =>
    assetReference?.toLowerCase() === contract
  const held = balances.find(balance => isFeeToken(balance.asset))?.value ?? 0n
  const sent = isFeeToken(asset) ? status.amount : 0n
  const totalSpent = status.totalSpent + (isFeeToken(asset) ? status.estimatedFees : 0n)
  if (sent + status.estimatedFees <= held) return { ...status, totalSpent }
  return {
    ...status,
    totalSpent,
    errors: { ...status.errors, [sent > 0n ? 'amount' : 'fees']: new NotEnoughBalance() },
  }
}

function getCoins(balances: Balance[]): bigint {
  return balances.find(({ asset, stake }) => asset.type === 'native' && !stake)?.value ?? 0n
}
