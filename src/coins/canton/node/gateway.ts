import { z } from 'zod'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readCantonConfig } from '../config.ts'

/** A whole number of the coin's smallest unit. */
const amount = z.string().regex(/^\d+$/)

const balanceRecord = z.object({
  /** Without it there is no answer: what is left out would read 0. */
  instrument_id: z.string(),
  admin_id: z.string().nullish(),
  /** Null when nobody can tell. */
  amount: amount.nullable().catch(null),
  /** Coins that are locked have an entry of their own. */
  locked: z.boolean().nullish(),
  utxo_count: z.number().catch(0),
})
export type BalanceRecord = z.infer<typeof balanceRecord>

/** An offer that its recipient has neither accepted nor refused. */
const offerRecord = z.object({
  contract_id: z.string(),
  sender: z.string(),
  receiver: z.string(),
  instrument_id: z.string(),
  instrument_admin: z.string(),
  amount,
  expires_at_micros: z.number(),
})
export type OfferRecord = z.infer<typeof offerRecord>

const partyRecord = z.object({
  party_id: z.string(),
  /** False when the party has to be onboarded again. */
  is_onboarded: z.boolean(),
})
export type PartyRecord = z.infer<typeof partyRecord>

export const operationRecord = z.object({
  /** Of what was signed, so that a payment can be told from its bytes. */
  hash: z.string(),
  /** "transfer", "offer", "offer_accepted", "offer_returned" or "onboarding". */
  type: z.string(),
  sender: z.string(),
  receiver: z.string(),
  instrument_id: z.string(),
  instrument_admin: z.string().nullish(),
  amount,
  /** Paid by the sender, in coins. */
  fee: amount,
  reason: z.string().nullish(),
  height: z.number(),
  /** In milliseconds. */
  time: z.number(),
})
export type OperationRecord = z.infer<typeof operationRecord>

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

const partiesAnswer = z.object({ parties: z.array(partyRecord) })

/** By what follows from its key, whatever its name. */
export const findParties = shareReads(async (context, fingerprint) => {
  const answer = await ask(context, '/v1/parties', { params: { fingerprint } })
  return partiesAnswer.parse(answer).parties
})

// Who is not known there has nothing. But `null` is no answer.

const balancesAnswer = z.object({ balances: z.array(balanceRecord) }).default({ balances: [] })

export const fetchBalances = shareReads(async (context, party) => {
  const answer = await findOnService(ask(context, partyPath(party, '/balances')))
  return balancesAnswer.parse(answer).balances
})

const offersAnswer = z.object({ offers: z.array(z.unknown()) }).default({ offers: [] })

export async function fetchOffers(context: CoinApiContext, party: string): Promise<OfferRecord[]> {
  const answer = await findOnService(ask(context, partyPath(party, '/offers')))
  const { offers } = offersAnswer.parse(answer)
  return readRecords('canton', offers, offer => [offerRecord.parse(offer)])
}

const operationsAnswer = z
  .object({ operations: z.array(z.unknown()), next: z.string().nullish() })
  .default({ operations: [] })

/** The caller checks the shape of the operations. */
export async function fetchOperations(
  context: CoinApiContext,
  party: string,
  params: { cursor?: string | undefined; from_height: number },
) {
  const answer = await findOnService(ask(context, partyPath(party, '/operations'), { params }))
  return operationsAnswer.parse(answer)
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
