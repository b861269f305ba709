import { type BaseQueryFn, createApi } from '@reduxjs/toolkit/query/react'
import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import {
  networkBaseQuery,
  type ServiceError,
  type ServiceRequest,
} from '#core/network/network-base-query.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { findCardCurrencyId } from './card-currencies.ts'
import {
  type CardPictureColors,
  type CardReward,
  cardDetailsTokenSchema,
  cardRewardSchema,
  cardSchema,
  cardTransactionSchema,
  cardUserSchema,
  type InternalWallet,
  internalWalletSchema,
  type LinkedWallet,
  linkedWalletSchema,
  notRefusedSchema,
  type PayCard,
  type PayCardTransaction,
  type PayCardUser,
  savedSchema,
} from './card-protocol.ts'
import { CHANGE_TIMEOUT, cardHeaders } from './card-requests.ts'
import { type CardSessionRoot, selectCardSession } from './card-session.slice.ts'
import { refreshCardSession } from './refresh-card-session.ts'

export type CardLinkedWallet = LinkedWallet & { talisoId?: string | undefined }

type WalletPriority = { addressId: string; priority: number }

const ask = networkBaseQuery(() => getEnv('CARD_BAANX_API_URL'))

/** Asks as the signed-in user, and once more with new tokens when the old ones have expired. */
const askAsUser: BaseQueryFn<ServiceRequest, unknown, ServiceError> = async (
  request,
  api,
  options,
) => {
  const readSession = () => selectCardSession(api.getState() as CardSessionRoot)
  const asked = readSession()
  const send = (accessToken?: string) =>
    ask(
      {
        ...(request.method && { timeout: CHANGE_TIMEOUT }),
        ...request,
        headers: cardHeaders(accessToken),
      },
      api,
      options,
    )

  // A lost card must be frozen now, however badly the issuer has answered before.
  if (request.method) tryPausedServices()
  let answer = await send(asked.tokens?.accessToken)
  if (answer.error?.status === 401 && asked.tokens) {
    try {
      const renewal = await refreshCardSession(api, asked)
      if (renewal.type === 'refreshed') answer = await send(renewal.tokens.accessToken)
    } catch (thrown) {
      const message = `Card session renew failed: ${toError(thrown).message}`
      return { error: { name: 'CardSessionError', message } }
    }
  }
  return readSession().generation === asked.generation ? answer : { error: staleRequest }
}

/** The answer is about somebody who is no longer signed in. */
const staleRequest: ServiceError = { name: 'CardSessionError', message: 'card_stale_request' }

/** The user's account with the issuer of the payment card. */
export const cardApi = createApi({
  reducerPath: 'cardApi',
  baseQuery: askAsUser,
  tagTypes: ['status', 'order', 'payments'],
  endpoints: build => ({
    getCardUser: build.query<PayCardUser, void>({
      query: () => ({ url: '/v1/user', schema: cardUserSchema }),
    }),

    /** Without a card, the error has status 404. */
    getCardStatus: build.query<PayCard, void>({
      query: () => ({ url: '/v1/card/status', schema: cardSchema }),
      providesTags: ['status'],
    }),
    freezeCard: build.mutation<unknown, void>({
      query: () => ({ method: 'POST', url: '/v1/card/freeze', schema: notRefusedSchema }),
      // Also after a failure: without an answer, nobody knows.
      invalidatesTags: () => ['status'],
    }),
    unfreezeCard: build.mutation<unknown, void>({
      query: () => ({ method: 'POST', url: '/v1/card/unfreeze', schema: notRefusedSchema }),
      invalidatesTags: () => ['status'],
    }),

    getCardTransactions: build.infiniteQuery<PayCardTransaction[], void, number>({
      infiniteQueryOptions: {
        initialPageParam: 0,
        getNextPageParam: (page, pages, number) => {
          const known = new Set(pages.slice(0, -1).flatMap(one => one.map(({ id }) => id)))
          return page.some(({ id }) => !known.has(id)) ? number + 1 : undefined
        },
      },
      query: ({ pageParam: page }) => ({
        url: '/v1/card/transactions',
        params: { page },
        record: cardTransactionSchema,
      }),
      providesTags: ['payments'],
    }),

    getCardCashback: build.query<CardReward & { talisoId?: string | undefined }, void>({
      query: () => ({ url: '/v1/card/cashback', schema: cardRewardSchema }),
      transformResponse: (reward: CardReward) => ({
        ...reward,
        talisoId: findCardCurrencyId(reward.currency, reward.network),
      }),
    }),

    /** Leads to a picture of the whole number, which must not be kept anywhere. */
    createCardDetailsToken: build.mutation<{ token: string; imageUrl: string }, CardPictureColors>({
      query: data => ({
        method: 'POST',
        url: '/v1/card/details/token',
        data,
        schema: cardDetailsTokenSchema,
      }),
    }),

    getInternalWallets: build.query<InternalWallet[], void>({
      query: () => ({ url: '/v1/wallet/internal', record: internalWalletSchema }),
    }),
    getCardLinkedWallets: build.query<CardLinkedWallet[], void>({
      query: () => ({
        url: '/v1/wallet/internal/card_linked',
        // Whole or not at all: who changes the order hands on all of them.
        schema: z.array(linkedWalletSchema),
      }),
      transformResponse: (wallets: LinkedWallet[]) =>
        wallets.map(wallet => ({
          ...wallet,
          talisoId: findCardCurrencyId(wallet.currency, wallet.network),
        })),
      providesTags: ['order'],
    }),
    /** Takes the priority of every linked wallet. */
    updateCardLinkedWalletsPriority: build.mutation<unknown, { wallets: WalletPriority[] }>({
      query: data => ({
        method: 'PUT',
        url: '/v1/wallet/internal/card_linked/priority',
        data,
        schema: savedSchema,
      }),
      invalidatesTags: () => ['order'],
    }),
  }),
})

/** Pages may overlap when something was paid meanwhile. */
export function mergeCardTransactionPages(pages: PayCardTransaction[][]): PayCardTransaction[] {
  const byId = new Map<string, PayCardTransaction>()
  for (const transaction of pages.flat())
    if (!byId.has(transaction.id)) byId.set(transaction.id, transaction)
  return [...byId.values()].sort((a, b) => timeOf(b) - timeOf(a))
}

/** What has no date stands last. */
const timeOf = ({ dateTime }: PayCardTransaction): number => Date.parse(dateTime) || 0
