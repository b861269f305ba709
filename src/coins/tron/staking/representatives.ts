import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { toTronAddress } from '../address.ts'
import { getFromNode, type NodeNumber } from '../node/ask-node.ts'

type Witness = {
  address: string
  voteCount?: NodeNumber | null
  url?: string | null
  isJobs?: boolean | null
}

/** Whom people can vote for, those with the most votes first. */
export const fetchRepresentatives = createAsyncCache(
  async (context: CoinApiContext): Promise<Validator[]> => {
    const { witnesses = [] } = await getFromNode<{ witnesses?: Witness[] }>(
      context,
      '/wallet/listwitnesses',
    )
    const items = await readRecords('tron validators', witnesses, witness => [toValidator(witness)])
    return items.sort((one, other) => Number(other.balance - one.balance))
  },
  ({ currencyId }) => currencyId,
)

function toValidator({ address, voteCount, url, isJobs }: Witness) {
  return {
    address: toTronAddress(address),
    name: nameOf(url ?? ''),
    url: url ?? '',
    balance: BigInt(voteCount ?? 0),
    // The others are candidates: they make no blocks.
    details: { isSuperRepresentative: isJobs === true },
  }
}

/** They register a website and no name. */
function nameOf(url: string): string {
  const name = url.replace(/^https?:\/\/(www\.)?/, '').split('/')[0]
  return name || url
}

export async function findRepresentativeName(
  context: CoinApiContext,
  address: string,
): Promise<string | undefined> {
  return (await fetchRepresentatives(context)).find(one => one.address === address)?.name
}
