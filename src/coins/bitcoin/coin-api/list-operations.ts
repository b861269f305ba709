import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'
import { listAddresses, sumOf } from '../node/transaction-totals.ts'
import { createAddressWallet } from './address-wallet.ts'

/** The confirmed history of one address. */
export async function listOperations(
  { currencyId }: CoinApiContext,
  writtenAddress: string,
  { minHeight, order = 'desc', limit, cursor }: PageOptions,
): Promise<Page<ChainOperation>> {
  const { freshAddress: address } = createAddressWallet(currencyId, writtenAddress)
  const query = { from_height: minHeight, order, batch_size: limit, token: cursor }
  const page = await getExplorer(currencyId).getTransactionPage(address, query)
  return {
    items: page.data.flatMap(transaction => toChainOperation(transaction, address) ?? []),
    next: page.token ?? undefined,
  }
}

function toChainOperation(
  { id, block, received_at, fees, inputs, outputs }: ExplorerTransaction,
  address: string,
): ChainOperation | undefined {
  const isOwn = (end: { address?: string }) => end.address === address
  if (!block || ![...inputs, ...outputs].some(isOwn)) return undefined
  const fee = BigInt(fees)
  const spent = sumOf(inputs.filter(isOwn))
  const lost = spent - sumOf(outputs.filter(isOwn))
  const type = spent === 0n || lost < 0n ? 'IN' : lost > fee ? 'OUT' : 'FEES'
  const values = { IN: -lost, OUT: lost - fee, FEES: 0n }
  const senders = listAddresses(inputs)
  return {
    id,
    type,
    senders,
    recipients: type === 'IN' ? [address] : listAddresses(outputs).filter(one => one !== address),
    value: values[type],
    asset: { type: 'native' },
    tx: {
      hash: id,
      block: { ...block, time: new Date(block.time) },
      // Others may have paid a part of them.
      fees: type === 'FEES' ? lost : fee,
      ...(senders.length === 1 && senders[0] === address && { feesPayer: address }),
      date: new Date(received_at),
      failed: false,
    },
  }
}
