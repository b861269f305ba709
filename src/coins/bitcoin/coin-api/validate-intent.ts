import {
  AmountRequired,
  InvalidAddress,
  NotEnoughBalance,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { buildIntentStatus } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { decodeAddress } from '../address/address-forms.ts'
import { type CurrencyCodec, cryptoFactory } from '../address/currency-codec.ts'
import { computeDustThreshold } from '../build/dust-threshold.ts'
import { DustLimit, FeeTooLow, OpReturnDataSizeLimit } from '../errors.ts'
import { OP_RETURN_MAX_SIZE } from '../transaction.ts'
import type { BitcoinIntent } from './bitcoin-intent.ts'
import type { FeeParameters } from './estimate-fees.ts'

export function validateIntent(
  { currencyId }: CoinApiContext,
  intent: BitcoinIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const crypto = cryptoFactory(currencyId)
  const { recipient, useAllAmount, data } = intent
  const fee = customFees?.value ?? 0n
  const parameters: FeeParameters = customFees?.parameters ?? {}
  const balance = balances.find(({ asset }) => asset.type === 'native')?.value ?? 0n
  const left = parameters.amount ?? balance - fee
  const amount = !useAllAmount ? intent.amount : left > 0n ? left : 0n
  const isCovered =
    parameters.sufficient ?? (amount === parameters.amount || amount + fee <= balance)

  const { length: dataLength = 0 } = data?.opReturnData ?? []
  return buildIntentStatus({ ...intent, amount }, fee, {
    recipient: findRecipientError(recipient, crypto),
    amount: findAmountError({ ...intent, amount }, isCovered, crypto),
    fees: findFeeError(fee, parameters),
    opReturnSizeLimit: dataLength > OP_RETURN_MAX_SIZE ? new OpReturnDataSizeLimit() : undefined,
  })
}

function findRecipientError(recipient: string, { network }: CurrencyCodec): Error | undefined {
  if (!recipient) return new RecipientRequired()
  if (decodeAddress(recipient, network)) return undefined
  return new InvalidAddress('', { currencyName: network.name })
}

function findAmountError(
  { amount, recipient, useAllAmount }: BitcoinIntent,
  isCovered: boolean,
  crypto: CurrencyCodec,
): Error | undefined {
  if (amount <= 0n) return useAllAmount ? new NotEnoughBalance() : new AmountRequired()
  if (!isCovered) return new NotEnoughBalance()
  const isPayable = decodeAddress(recipient, crypto.network) !== undefined
  const isDust =
    isPayable && amount < computeDustThreshold(crypto.toOutputScript(recipient), crypto)
  return isDust ? new DustLimit() : undefined
}

function findFeeError(
  fee: bigint,
  { feePerByte, relayFeePerByte, vsize = 0n }: FeeParameters,
): Error | undefined {
  if (fee < 0n) return new Error('customFees.value must not be negative')
  if (relayFeePerByte === undefined) return undefined
  const isTooLow = fee > 0n && fee < vsize * relayFeePerByte
  const isRateTooLow = feePerByte !== undefined && feePerByte < relayFeePerByte
  return isTooLow || isRateTooLow ? new FeeTooLow() : undefined
}
