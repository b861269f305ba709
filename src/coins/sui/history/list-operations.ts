import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askSuiNode } from '../node/sui-node.ts'
import type { SuiTransactionRecord } from '../node/transaction-record.ts'
import { SUI_COIN_TYPE } from '../node/type-tags.ts'
import { toAsset } from './balances.ts'
import { hasPaidGas, isSame, listMovements, type Movement } from './movements.ts'

export async function listOperations(
  context: CoinApiContext,
  address: string,
  options: PageOptions,
): Promise<Page<ChainOperation>> {
  const page = await askSuiNode(context, node => node.listTransactions(address, options))
  return { ...page, items: page.items.flatMap(record => toChainOperations(record, address)) }
}

export function toChainOperations(record: SuiTransactionRecord, address: string): ChainOperation[] {
  const all = listMovements(record)
  const own = all.filter(movement => isSame(movement.address, address))
  const operations = own
    .filter(({ amount }) => amount !== 0n)
    .map(movement => toOperation(record, movement, listRecipients(all, movement)))
  const bearsFee = own.some(
    ({ type, coinType, amount }) => type !== 'IN' && coinType === SUI_COIN_TYPE && amount !== 0n,
  )
  if (bearsFee || !hasPaidGas(record, address)) return operations
  const cost: Movement = { type: 'OUT', address, coinType: SUI_COIN_TYPE, amount: 0n }
  return [...operations, { ...toOperation(record, cost, []), type: 'FEES' }]
}

function toOperation(
  record: SuiTransactionRecord,
  { type, coinType, amount, stake }: Movement,
  recipients: string[],
): ChainOperation {
  const { digest, sender, gasOwner, fee, failure, date, checkpoint } = record
  return {
    id: `${digest} ${type} ${coinType}`,
    type,
    senders: [sender],
    recipients,
    // What comes back from a stake counts below zero, since its type takes from the balance.
    value: type === 'IN' ? amount : -amount,
    asset: toAsset(coinType),
    tx: {
      hash: digest,
      block: { height: checkpoint, hash: '', time: date },
      fees: fee,
      feesPayer: gasOwner,
      date,
      failed: failure !== undefined,
    },
    ...(stake && { details: stake }),
  }
}

function listRecipients(all: Movement[], { coinType, stake }: Movement): string[] {
  if (stake) return [stake.validatorAddress]
  return all.filter(one => one.coinType === coinType && one.amount > 0n).map(one => one.address)
}
