import type { Query } from '../../../service.ts'
import type { ChainEntry } from '../chain/chain.ts'
import { listInnerPayments } from '../chain/inner-calls.ts'
import type { OpenedChain } from '../chain/open-chain.ts'
import { listHistory, listTokenTransfers } from '../chain/token-transfers.ts'

type List = (chain: OpenedChain, entry: ChainEntry, address?: string) => object[]

/** The lists of the explorers that many public chains have, by their action. */
export const scanLists: Record<string, List> = {
  txlist(chain, entry, address) {
    const { transaction, sender, outcome, dataFee } = entry
    const to = transaction.to?.toString() ?? ''
    if (sender !== address && to !== address) return []
    return [
      {
        ...placeOf(chain, entry),
        from: sender,
        to,
        value: String(transaction.value),
        isError: outcome.failed ? '1' : '0',
        txreceipt_status: outcome.failed ? '0' : '1',
        input: transaction.toJSON().data,
        methodId: transaction.toJSON().data?.slice(0, 10),
        contractAddress: outcome.createdAddress ?? '',
        ...(dataFee > 0n && { L1FeesPaid: String(dataFee) }),
      },
    ]
  },

  tokentx: (chain, entry, address) =>
    listTokenTransfers(entry)
      .filter(({ from, to }) => from === address || to === address)
      .map(({ contract, from, to, amount }) => {
        const token = chain.contracts.find(one => one.address === contract)
        return {
          ...placeOf(chain, entry),
          from,
          to,
          value: String(amount),
          contractAddress: contract,
          tokenName: token?.name ?? '',
          tokenSymbol: token?.symbol ?? '',
          tokenDecimal: String(token?.decimals ?? 0),
        }
      }),

  txlistinternal: (chain, entry, address) =>
    listInnerPayments(entry.outcome.calls)
      .filter(({ from, to }) => !address || from === address || to === address)
      .map(({ type, from, to, value, gas, gasUsed, place }) => ({
        ...placeOf(chain, entry),
        from,
        to,
        value: String(value),
        gas: String(gas),
        gasUsed: String(gasUsed),
        type,
        traceId: place.join('_'),
        isError: '0',
        errCode: '',
      })),

  tokennfttx: () => [],
  token1155tx: () => [],
}

export function readList(chain: OpenedChain, action: string, query: Query) {
  const { address, startblock = 0, endblock = Number.POSITIVE_INFINITY, page = 1 } = query
  const { offset = Number.POSITIVE_INFINITY, sort } = query
  const asked = address?.toLowerCase()
  const entries = asked
    ? listHistory(chain, asked)
    : chain.listBlocks().flatMap(block => block.entries)
  const records = entries
    .filter(({ block }) => block.height >= Number(startblock) && block.height <= Number(endblock))
    .flatMap(entry => scanLists[action]?.(chain, entry, asked) ?? [])
  if (sort === 'desc') records.reverse()
  const start = Number(page) === 1 ? 0 : (Number(page) - 1) * Number(offset)
  return records.slice(start, start + Number(offset))
}

function placeOf(
  chain: OpenedChain,
  { hash, block, index, transaction, price, outcome }: ChainEntry,
) {
  return {
    blockNumber: String(block.height),
    blockHash: block.hash,
    timeStamp: String(Math.floor(block.time / 1000)),
    hash,
    nonce: String(transaction.nonce),
    transactionIndex: String(index),
    gas: String(transaction.gasLimit),
    gasPrice: String(price),
    gasUsed: String(outcome.gasUsed),
    confirmations: String(chain.getHeight() - block.height + 1),
  }
}
