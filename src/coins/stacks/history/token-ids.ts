import { chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import { fetchStacksTokenMetadata } from '../node/ask-indexer.ts'
import type { IndexerTransaction } from '../node/records.ts'

/** A token is called "<contract>::<asset>", but a call names the contract only. */
export type FindTokenId = (transaction: IndexerTransaction) => Promise<string>

/** Each name is looked up once. */
export function createTokenIds(): FindTokenId {
  const found = new Map<string, Promise<string>>()
  return ({ contract_call, post_conditions }) => {
    const contractId = contract_call?.contract_id ?? ''
    const condition = post_conditions?.find(({ type }) => type === 'fungible')
    const name = condition?.asset?.asset_name
    const key = name ? `${contractId}::${name}` : contractId
    const id = found.get(key) ?? (name ? normalise(key) : resolve(contractId))
    found.set(key, id)
    return id
  }
}

const isKnown = chooseTokens('stacks')

/** What nobody knows still stands for a token, so that its fee appears. */
async function resolve(contractId: string): Promise<string> {
  const ids = await fetchStacksTokenMetadata(contractId)
  return (ids.length === 1 ? ids[0] : await findKnown(ids)) ?? contractId
}

/** The condition may have another name for the asset than the list of tokens. */
async function normalise(id: string): Promise<string> {
  if (await isKnown(id)) return id
  const [contractId = '', name] = id.split('::')
  const [address = ''] = contractId.split('.')
  const ids = await fetchStacksTokenMetadata(address)
  if (ids.length === 1 && ids[0]) return ids[0]
  return (await findKnown(ids.filter(one => one.split('::')[1] === name))) ?? id
}

async function findKnown(ids: string[]): Promise<string | undefined> {
  for (const id of ids) if (await isKnown(id)) return id
  return undefined
}
