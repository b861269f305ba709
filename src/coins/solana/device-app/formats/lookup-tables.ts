import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getAccount, readParsed } from '../../node/ask-node.ts'
import type { MessageAccount, SolanaMessage } from './read-message.ts'

/** The message with the addresses of all accounts that stand in a lookup table of the chain. */
export async function resolveLookups(
  context: CoinApiContext,
  message: SolanaMessage,
): Promise<SolanaMessage> {
  const accounts = message.instructions.flatMap(instruction => instruction.accounts)
  const places = new Set(accounts.flatMap(({ lookup }) => lookup?.altAddress ?? []))
  const tables = new Map(
    await Promise.all(
      [...places].map(async place => {
        const table = await getAccount(context, place)
        const found = readParsed<{ addresses: string[] }>(table, 'lookupTable')
        return [place, found?.addresses ?? []] as const
      }),
    ),
  )
  const resolve = ({ lookup, ...account }: MessageAccount): MessageAccount => {
    if (!lookup) return account as MessageAccount
    const address = tables.get(lookup.altAddress)?.[lookup.entryIndex]
    return address ? { ...account, address } : { ...account, lookup, address: undefined }
  }
  const instructions = message.instructions.map(instruction => ({
    ...instruction,
    accounts: instruction.accounts.map(resolve),
  }))
  return { ...message, instructions }
}
