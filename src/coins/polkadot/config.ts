import { activeWithStaking, type CurrencyConfig } from '#core/config/currency-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type PolkadotConfig = CurrencyConfig & {
  /** Speaks JSON-RPC. `credentials` are those of HTTP's "Basic" scheme, encoded already. */
  node: { url: string; credentials?: string }
  /** No node keeps a history by account. */
  indexer: { url: string; key?: string }
  /** What "everything" leaves when it is bonded, in the smallest unit. */
  fees?: { safetyBuffer?: number | string }
  /** Address of the validator that the list begins with. */
  preferredValidator?: string
}

type PolkadotChain = {
  /** The name of its program, by which its nodes know it. */
  program: string
  /** The number in its addresses. */
  prefix: number
  /** Blocks in which it elects validators: six such sessions are an era. Missing where nobody stakes. */
  sessionBlocks?: number
}

const chains: Record<string, PolkadotChain> = {
  polkadot: { program: 'polkadot', prefix: 0 },
  assethub_polkadot: { program: 'statemint', prefix: 0, sessionBlocks: 2400 },
  westend: { program: 'westmint', prefix: 42, sessionBlocks: 600 },
}

export const BLOCK_MILLISECONDS = 6000

export const polkadotCurrencyIds = Object.keys(chains)

export function getPolkadotChain(currencyId: string): PolkadotChain {
  const chain = Object.hasOwn(chains, currencyId) ? chains[currencyId] : undefined
  if (!chain) throw new Error(`${currencyId} is not supported`)
  return chain
}

/** As users know it, if it is one of the wallet's. Westend's relay chain is not: its stakes have moved. */
export function nameChain(program: string): string {
  const [id] = Object.entries(chains).find(([, chain]) => chain.program === program) ?? []
  return id ? `${getCryptoCurrencyById(id).name} (${program})` : program
}

/** Its stakes have moved from the relay chain to Asset Hub, which takes no payment for the other. */
export const hasStaking = (currencyId: string): boolean =>
  getPolkadotChain(currencyId).sessionBlocks !== undefined

const DEFAULT_SAFETY_BUFFER = 1_000_000_000n

export const feeSafetyBuffer = ({ fees }: PolkadotConfig): bigint =>
  fees?.safetyBuffer === undefined ? DEFAULT_SAFETY_BUFFER : BigInt(fees.safetyBuffer)

export const readPolkadotConfig = (context: CoinApiContext): Promise<PolkadotConfig> =>
  context.config()

export const polkadotConfigDefaults: Record<string, PolkadotConfig> = Object.fromEntries(
  polkadotCurrencyIds.map(id => [
    `config_currency_${id}`,
    { status: activeWithStaking, node: { url: '' }, indexer: { url: '' } },
  ]),
)
