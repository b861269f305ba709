import type { ClientWithCoreApi } from '@mysten/sui/client'
import { Transaction } from '@mysten/sui/transactions'
import { base64 } from '@scure/base'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { STAKING_GAS } from '../amounts.ts'
import { getGasBudget, getStakedSuiId, isToken, type SuiIntent } from '../intent.ts'
import { askSuiNode } from '../node/sui-node.ts'
import { SUI_COIN_TYPE } from '../node/type-tags.ts'
import { checkCoinTypes } from './check-coins.ts'

export async function suiCraftTransaction(
  context: CoinApiContext,
  intent: SuiIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const bytes = await askSuiNode(context, async ({ client }) => {
    const built = await buildTransaction(client, intent, getGasBudget(customFees))
    const { assetReference } = intent.asset
    if (isToken(intent) && assetReference) await checkCoinTypes(client, built, assetReference)
    return built
  })
  return { transaction: base64.encode(bytes) }
}

/** The node chooses the coins that pay. What moves, and where to, stands before it is asked. */
export async function buildTransaction(
  client: ClientWithCoreApi,
  intent: SuiIntent,
  gasBudget?: bigint,
): Promise<Uint8Array> {
  const transaction = new Transaction()
  transaction.setSender(intent.sender)
  const addCommands = builders.get(intent.mode) ?? buildTransferTransaction
  addCommands(transaction, intent)
  const budget = gasBudget ?? (intent.intentType === 'staking' ? STAKING_GAS : undefined)
  if (budget !== undefined) transaction.setGasBudget(budget)
  transaction.setExpiration(await makeExpiration(client))
  return transaction.build({ client })
}

type Builder = (transaction: Transaction, intent: SuiIntent) => void

const buildTransferTransaction: Builder = (transaction, intent) => {
  transaction.transferObjects([takeCoin(transaction, intent)], intent.recipient)
}

const buildStakeTransaction: Builder = (transaction, intent) => {
  const validator = transaction.pure.address(intent.recipient)
  transaction.moveCall({
    target: '0x3::sui_system::request_add_stake',
    arguments: [getSystemState(transaction), takeCoin(transaction, intent), validator],
  })
}

const buildUnstakeTransaction: Builder = (transaction, intent) => {
  const whole = transaction.object(getStakedSuiId(intent))
  const stake = intent.useAllAmount
    ? whole
    : transaction.moveCall({
        target: '0x3::staking_pool::split',
        arguments: [whole, transaction.pure.u64(intent.amount)],
      })
  transaction.moveCall({
    target: '0x3::sui_system::request_withdraw_stake',
    arguments: [getSystemState(transaction), stake],
  })
}

const builders = new Map<string | undefined, Builder>([
  ['delegate', buildStakeTransaction],
  ['undelegate', buildUnstakeTransaction],
])

/** The library gathers it from the coin objects and from the funds outside them. */
const takeCoin = (transaction: Transaction, { asset, amount }: SuiIntent) =>
  transaction.coin({ type: asset.assetReference ?? SUI_COIN_TYPE, balance: amount })

/** Left open, the library refuses what the node fills in. */
const getSystemState = (transaction: Transaction) => transaction.object.system({ mutable: true })

/** Without an end, gas cannot come from the funds outside coin objects. */
async function makeExpiration({ core }: ClientWithCoreApi) {
  const [{ chainIdentifier }, { systemState }] = await Promise.all([
    core.getChainIdentifier(),
    core.getCurrentSystemState(),
  ])
  return {
    ValidDuring: {
      minEpoch: systemState.epoch,
      maxEpoch: String(BigInt(systemState.epoch) + 1n),
      minTimestamp: null,
      maxTimestamp: null,
      chain: chainIdentifier,
      nonce: crypto.getRandomValues(new Uint32Array(1))[0] ?? 0,
    },
  }
}
