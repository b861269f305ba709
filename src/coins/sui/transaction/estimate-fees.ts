import type { ClientWithCoreApi } from '@mysten/sui/client'
import { TransactionDataBuilder } from '@mysten/sui/transactions'
import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { isSuiAddress } from '../address.ts'
import { MINIMUM_STAKE, MIST_PER_SUI, STAKING_GAS } from '../amounts.ts'
import { isToken, type SuiIntent } from '../intent.ts'
import { askSuiNode } from '../node/sui-node.ts'
import { buildTransaction } from './craft-transaction.ts'

/** What a payment costs at most, for accounts that cannot even try one. */
const USUAL_GAS = MIST_PER_SUI / 200n

/** Lets the chain try the transaction, with an amount that the account can pay. */
export function suiEstimateFees(context: CoinApiContext, intent: SuiIntent): Promise<Fees> {
  const usual = toFees(intent.intentType === 'staking' ? STAKING_GAS : USUAL_GAS)
  return askSuiNode(context, async ({ client }) => {
    const { balance } = await client.core.getBalance({ owner: intent.sender })
    const owned = BigInt(balance.balance)
    const payable = await choosePayable(client, intent, owned)
    if (!payable) return usual
    try {
      return await simulate(client, payable, chooseBudget(intent, balance))
    } catch (error) {
      // The check of the amount will say that there is too little.
      if (isHttpError(error) || owned >= STAKING_GAS) throw error
      return usual
    }
  })
}

/**
 * Who has little free can still take back a stake. Gas comes from coin objects or from the funds outside
 * them, never from both.
 */
function chooseBudget(
  { mode }: SuiIntent,
  { coinBalance, addressBalance }: Record<'coinBalance' | 'addressBalance', string>,
): bigint | undefined {
  const [coins, funds] = [BigInt(coinBalance), BigInt(addressBalance)]
  const most = coins > funds ? coins : funds
  return mode === 'undelegate' && most < STAKING_GAS ? most : undefined
}

/** Nothing when there is no such amount: then the check will say so. */
async function choosePayable(
  client: ClientWithCoreApi,
  intent: SuiIntent,
  owned: bigint,
): Promise<SuiIntent | undefined> {
  const { mode, amount, sender, asset } = intent
  const recipient = isSuiAddress(intent.recipient) ? intent.recipient : sender
  if (owned === 0n) return undefined
  // Taking back a part costs hardly more, and may be refused for its size.
  if (mode === 'undelegate') return { ...intent, useAllAmount: true }
  if (mode === 'delegate') {
    const most = owned - 2n * STAKING_GAS
    // The sender stands for a validator that nobody has chosen yet.
    if (recipient === sender || most < MINIMUM_STAKE) return undefined
    return { ...intent, amount: clamp(amount, MINIMUM_STAKE, most) }
  }
  if (isToken(intent)) {
    const coinType = asset.assetReference
    const { balance } = await client.core.getBalance({
      owner: sender,
      ...(coinType && { coinType }),
    })
    const held = BigInt(balance.balance)
    // To send nothing is cheaper than to send something.
    return { ...intent, recipient, amount: clamp(amount, held > 0n ? 1n : 0n, held) }
  }
  const gas = owned > 2n * STAKING_GAS ? STAKING_GAS : owned / 2n
  return { ...intent, recipient, amount: clamp(amount, 1n, owned - gas) }
}

const clamp = (amount: bigint, least: bigint, most: bigint): bigint =>
  amount < least ? least : amount > most ? most : amount

async function simulate(
  client: ClientWithCoreApi,
  intent: SuiIntent,
  gasBudget: bigint | undefined,
): Promise<Fees> {
  const transaction = await buildTransaction(client, intent, gasBudget)
  const { Transaction, FailedTransaction } = await client.core.simulateTransaction({
    transaction,
    include: { effects: true },
  })
  const { effects, status } = Transaction ?? FailedTransaction
  if (!status.success) throw new Error(`sui: ${status.error?.message}`)
  if (!effects?.gasUsed) throw new Error('sui: the simulation returned no gas effects')
  const { computationCost, storageCost, storageRebate } = effects.gasUsed
  const { budget } = TransactionDataBuilder.fromBytes(transaction).gasData
  const value = BigInt(computationCost) + BigInt(storageCost) - BigInt(storageRebate)
  return toFees(value, BigInt(budget ?? 0))
}

const toFees = (value: bigint, gasBudget = value): Fees => ({ value, parameters: { gasBudget } })
