import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readCantonConfig } from '../config.ts'

// Amounts are whole numbers of the coin's smallest unit, as texts.

export type BalanceRecord = {
  instrument_id: string
  admin_id?: string
  amount: string
  /** Coins that are locked have an entry of their own. */
  locked: boolean
  utxo_count: number
}

/** An offer that its recipient has neither accepted nor refused. */
export type OfferRecord = {
  contract_id: string
  sender: string
  receiver: string
  instrument_id: string
  instrument_admin: string
  amount: string
  expires_at_micros: number
}

export type PartyRecord = {
  party_id: string
  /** False when the party has to be onboarded again. */
  is_onboarded: boolean
}

export type OperationRecord = {
  /** Of what was signed, so that a payment can be told from its bytes. */
  hash: string
  type: 'transfer' | 'offer' | 'offer_accepted' | 'offer_returned' | 'onboarding'
  sender: string
  receiver: string
  instrument_id: string
  instrument_admin?: string
  amount: string
  /** Paid by the sender, in coins. */
  fee: string
  reason?: string
  height: number
  /** In milliseconds. */
  time: number
}

type Method = 'GET' | 'POST'

async function ask<Answer>(
  context: CoinApiContext,
  path: string,
  o: { method?: Method; params?: Record<string, string | number | undefined>; data?: object } = {},
): Promise<Answer> {
  const { gatewayUrl } = await readCantonConfig(context)
  const { data } = await network<Answer>({ url: serviceUrl(gatewayUrl, path), ...o })
  return data
}

const partyPath = (party: string, rest = '') => `/v1/parties/${encodeURIComponent(party)}${rest}`

export const fetchLedgerEnd = (context: CoinApiContext) =>
  ask<{ height: number; time: number }>(context, '/v1/ledger-end')

/** By what follows from its key, whatever its name. */
export const findParties = shareReads(
  async (context, fingerprint) =>
    (await ask<{ parties: PartyRecord[] }>(context, '/v1/parties', { params: { fingerprint } }))
      .parties,
)

/** Nobody has what the network does not know. */
export const fetchBalances = shareReads(async (context, party) => {
  const answer = ask<{ balances: BalanceRecord[] }>(context, partyPath(party, '/balances'))
  return (await findOnService(answer))?.balances ?? []
})

export const fetchOffers = async (context: CoinApiContext, party: string) =>
  (await findOnService(ask<{ offers: OfferRecord[] }>(context, partyPath(party, '/offers'))))
    ?.offers ?? []

type OperationsPage = { operations: OperationRecord[]; next?: string }

export const fetchOperations = async (
  context: CoinApiContext,
  party: string,
  params: { cursor?: string | undefined; from_height: number },
): Promise<OperationsPage> =>
  (await findOnService(
    ask<OperationsPage>(context, partyPath(party, '/operations'), { params }),
  )) ?? {
    operations: [],
  }

export const isTransactionKnown = async (context: CoinApiContext, hash: string) =>
  (await findOnService(ask(context, `/v1/transactions/${hash}`))) !== undefined

export type Prepared = { serialized: string }

export const prepareTransaction = (context: CoinApiContext, party: string, data: object) =>
  ask<Prepared>(context, partyPath(party, '/transactions/prepare'), { method: 'POST', data })

export const submitTransaction = (
  context: CoinApiContext,
  party: string,
  data: { serialized: string; signature: string },
) =>
  ask<{ update_id: string }>(context, partyPath(party, '/transactions/submit'), {
    method: 'POST',
    data,
  })

/** What a new party needs on the ledger; the first two are there already when it comes back. */
export type OnboardingRecord = {
  party_id: string
  namespace_transaction?: Prepared
  party_to_key_transaction?: Prepared
  party_to_participant_transaction: Prepared
  challenge_nonce?: string
  challenge_deadline?: number
}

export const prepareOnboarding = (context: CoinApiContext, publicKey: string) =>
  ask<OnboardingRecord>(context, '/v1/onboarding/prepare', {
    method: 'POST',
    data: { public_key: publicKey },
  })

export const submitOnboarding = (
  context: CoinApiContext,
  party: string,
  data: OnboardingRecord & { signature: string },
) => ask<object>(context, partyPath(party, '/onboarding'), { method: 'POST', data })
