import { UnsupportedIntentError } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { readToken } from '../tokens.ts'
import type { Micheline, Parameters, Step } from './encode-transaction.ts'

/** What the account does when the user wants this. */
export async function buildStep(context: CoinApiContext, intent: Intent): Promise<Step> {
  const { type, sender, recipient, amount, asset } = intent
  switch (type) {
    case 'send':
      return asset.type === 'native'
        ? { kind: 'transaction', amount: String(amount), destination: recipient }
        : buildTokenTransfer(context, intent)
    case 'delegate':
      return { kind: 'delegation', delegate: recipient }
    case 'undelegate':
      return { kind: 'delegation' }
    case 'stake':
    case 'unstake':
    case 'finalize_unstake':
      return {
        kind: 'transaction',
        amount: type === 'finalize_unstake' ? '0' : String(amount),
        destination: sender,
        parameters: { entrypoint: type, value: { prim: 'Unit' } },
      }
    default:
      throw new UnsupportedIntentError(`unsupported intent "${type}"`, { intentType: type })
  }
}

const pair = (...args: Micheline[]): Micheline => ({ prim: 'Pair', args })

async function buildTokenTransfer(
  context: CoinApiContext,
  { sender, recipient, amount, asset }: Intent,
): Promise<Step> {
  const { contract, tokenId, isOlder } = await readToken(context, asset)
  const [from, to, units] = [{ string: sender }, { string: recipient }, { int: String(amount) }]
  const value = isOlder
    ? pair(from, pair(to, units))
    : [pair(from, [pair(to, pair({ int: tokenId }, units))])]
  const parameters: Parameters = { entrypoint: 'transfer', value }
  return { kind: 'transaction', amount: '0', destination: contract, parameters }
}
