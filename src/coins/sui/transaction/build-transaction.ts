import type { ClientWithCoreApi } from '@mysten/sui/client'
import { Transaction } from '@mysten/sui/transactions'
import { base64 } from '@scure/base'
import type { CoinApiContext, Crafted, Fees } from '#core/model/coin-api.ts'
import { STAKING_GAS } from '../amounts.ts'
import { askSuiNode, type SuiNode } from '../network/sui-node.ts'
import { SUI_COIN_TYPE } from '../network/type-tags.ts'
import { getGasBudget, getStakedSuiId, type SuiIntent } from './intent.ts'

export async function craftTransaction(
  context: CoinApiContext,
  intent: SuiIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const bytes = await askSuiNode(context, node =>
    buildTransaction(node, intent, getGasBudget(customFees)),
  )
  return { transaction: base64.encode(bytes) }
}

/** The node chooses the coins that pay. What moves, and where to, stands before it is asked. */
export async function buildTransaction(
  { client }: Pick<SuiNode, 'client'>,
  intent: SuiIntent,
  gasBudget?: bigint,
): Promise<Uint8Array> {
  const transaction = new Transaction()
  transaction.setSender(intent.sender)
  addCommands(transaction, intent)
  const budget = intent.intentType === 'staking' ? STAKING_GAS : gasBudget
  if (budget !== undefined) transaction.setGasBudget(budget)
  transaction.setExpiration(await makeExpiration(client))
  return transaction.build({ client })
}

function addCommands(transaction: Transaction, intent: SuiIntent): void {
  const { mode, amount, recipient, useAllAmount, asset } = intent
  // Left open, the library refuses what the node fills in.
  const systemState = () => transaction.object.system({ mutable: true })
  if (mode === 'undelegate') {
    const whole = transaction.object(getStakedSuiId(intent))
    const stake = useAllAmount
      ? whole
      : transaction.moveCall({
          target: '0x3::staking_pool::split',
          arguments: [whole, transaction.pure.u64(amount)],
        })
    transaction.moveCall({
      target: '0x3::sui_system::request_withdraw_stake',
      arguments: [systemState(), stake],
    })
    return
  }
  // The library gathers it from the coin objects and from the funds outside them.
  const coin = transaction.coin({ type: asset.assetReference ?? SUI_COIN_TYPE, balance: amount })
  if (mode === 'delegate') {
    transaction.moveCall({
      target: '0x3::sui_system::request_add_stake',
      arguments: [systemState(), coin, transaction.pure.address(recipient)],
    })
  } else {
    transaction.transferObjects([coin], recipient)
  }
}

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
