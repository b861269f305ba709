import {
  AmountRequired,
  FeeTooHigh,
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  NotEnoughBalance,
  RecipientRequired,
  ValAddressRequired,
} from '#core/errors/coin-errors.ts'
import { keepFound, readFunds } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { getPaymentKeyOfAddress, readAddress } from '../address/address-text.ts'
import type { CardanoConfig } from '../config.ts'
import { CardanoMinAmountError } from '../errors.ts'
import { getNetworkInfo } from '../node/indexer.ts'
import { toAda } from '../transaction/draft.ts'
import { getLeastCoins, parseAddress } from '../transaction/library.ts'

export async function validateCardanoIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const config: CardanoConfig = await context.config()
  const fee = customFees?.value ?? 0n
  return intent.intentType === 'staking'
    ? validateStake(intent, balances, fee)
    : validateTransfer(config, intent, balances, fee)
}

function validateStake(intent: Intent, balances: Balance[], fee: bigint): IntentStatus {
  const { mode = intent.type, valAddress } = intent
  const errors = keepFound({
    valAddress: mode === 'delegate' && !valAddress ? new ValAddressRequired() : undefined,
    amount: fee > readFunds(intent, balances).coins ? new NotEnoughBalance() : undefined,
  })
  return { errors, warnings: {}, estimatedFees: fee, amount: 0n, totalSpent: fee }
}

async function validateTransfer(
  config: CardanoConfig,
  intent: Intent,
  balances: Balance[],
  fee: bigint,
): Promise<IntentStatus> {
  const { sender, recipient, useAllAmount, asset } = intent
  const isCoin = asset.type === 'native'
  const address = readAddress(recipient, config.testnet ? 0 : 1)
  const { coins, held } = readFunds(intent, balances)
  const most = isCoin ? held - fee : held
  const amount = useAllAmount ? (most > 0n ? most : 0n) : intent.amount

  const least = isCoin && address && amount > 0n ? await findLeast(config, address) : 0n
  const errors = keepFound({
    recipient: findRecipientError(recipient, address, config),
    amount:
      amount < least
        ? new CardanoMinAmountError(undefined, { amount: toAda(String(least)) })
        : !useAllAmount && amount <= 0n
          ? new AmountRequired()
          : amount > most || fee > coins
            ? new NotEnoughBalance()
            : undefined,
  })
  const senderKey = getPaymentKeyOfAddress(sender)
  const isOwn = !!address && !!senderKey && senderKey === getPaymentKeyOfAddress(recipient)
  const warnings = keepFound({
    recipient: isOwn ? new InvalidAddressBecauseDestinationIsAlsoSource() : undefined,
    feeTooHigh: isCoin && amount > 0n && 10n * fee > amount ? new FeeTooHigh() : undefined,
  })
  const totalSpent = isCoin ? amount + fee : amount
  return { errors, warnings, estimatedFees: fee, amount, totalSpent }
}

function findRecipientError(
  recipient: string,
  address: string | undefined,
  { name = '' }: CardanoConfig,
): Error | undefined {
  if (!recipient) return new RecipientRequired()
  return address ? undefined : new InvalidAddress(undefined, { currencyName: name })
}

/** Without the rules of the day, the chain itself will say it. */
async function findLeast(config: CardanoConfig, address: string): Promise<bigint> {
  try {
    const { utxoCostPerByte } = (await getNetworkInfo(config)).protocolParams
    return BigInt(getLeastCoins(parseAddress(address), [], utxoCostPerByte).toFixed())
  } catch {
    return 0n
  }
}
