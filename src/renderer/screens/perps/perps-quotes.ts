import { z } from 'zod'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { listKnownAccounts } from '#exchange/known-accounts.ts'
import { getQuoteId } from '#exchange/quotes/quote.ts'
import { fetchQuotes, resolveQuoteRequest } from '#exchange/quotes/quote-request.ts'
import { toWithdrawError, WithdrawApiError } from './withdraw-errors.ts'

/** Deposits come in this currency, and withdrawals go back to it. */
export const PERPS_CURRENCY_ID = 'arbitrum/erc20/usd_coin'
export const PERPS_PROVIDER = 'swapkit_hyperliquid'

/** Milliseconds. */
const QUOTE_LIFETIME = 20_000

type Trade = {
  accounts: readonly Account[]
  from: AccountLike
  to: AccountLike
  /** In whole units. */
  amount: BigNumber
  /** A ticker. */
  counterValueCurrency: string
}

export type PerpsDepositQuote = { amountTo: BigNumber; quoteId: string | undefined }

/** Nothing when there is no offer. */
export async function fetchPerpsDepositQuote(trade: Trade): Promise<PerpsDepositQuote | undefined> {
  const [quote] = (await ask(trade))?.quotes ?? []
  return (
    quote && {
      amountTo: new BigNumber(quote.quoteDetails.receiveAmount),
      quoteId: getQuoteId(quote),
    }
  )
}

const typesSchema = z.record(z.string(), z.array(z.object({ name: z.string(), type: z.string() })))
const domain = z.record(z.string(), z.unknown())
/** What the user signs for the money to come back. Providers send it in one of two forms. */
const payloadSchema = z.union([
  z.looseObject({
    swapId: z.string(),
    hyperCoreAction: z.looseObject({
      typedData: z.looseObject({
        domain,
        types: typesSchema,
        primaryType: z.string(),
        message: domain,
      }),
    }),
  }),
  z.looseObject({
    swapId: z.string(),
    typedData: z.looseObject({ domain, types: typesSchema, value: domain }),
  }),
])
export type WithdrawQuotePayload = z.infer<typeof payloadSchema>

export type PerpsWithdrawQuote = PerpsDepositQuote & {
  payoutNetworkFees: BigNumber
  /** As a time, in milliseconds. */
  expiry: number
  payload?: WithdrawQuotePayload
}

/** Fails with the reason why there is no offer. */
export async function fetchPerpsWithdrawQuote(trade: Trade): Promise<PerpsWithdrawQuote> {
  const answer = await ask(trade)
  if (!answer) throw new WithdrawApiError('Withdraw accounts cannot be resolved')
  const [quote] = answer.quotes
  if (!quote) {
    const [error] = answer.errors
    if (!error) throw new WithdrawApiError('No withdraw quote')
    const { code, message, parameter: additionalFields } = error
    const body = { code, message, additionalFields }
    throw toWithdrawError({ status: 400, body, requestedAmount: trade.amount })
  }
  const { data: payload } = payloadSchema.safeParse(quote.customFields)
  const { data: fees = 0 } = feesSchema.safeParse(quote.payoutNetworkFees)
  return {
    amountTo: new BigNumber(quote.quoteDetails.receiveAmount),
    quoteId: getQuoteId(quote),
    payoutNetworkFees: new BigNumber(fees),
    expiry: Date.now() + QUOTE_LIFETIME,
    ...(payload && { payload }),
  }
}

const feesSchema = z
  .object({ value: z.union([z.string(), z.number()]) })
  .transform(({ value }) => value)

async function ask({ accounts, from, to, amount, counterValueCurrency }: Trade) {
  const request = resolveQuoteRequest(
    {
      sendAccountId: getAccountAlias(from.id),
      receiveAccountId: getAccountAlias(to.id),
      amountFrom: amount.toFixed(),
    },
    listKnownAccounts(accounts),
  )
  return request && fetchQuotes(request, { providers: [PERPS_PROVIDER], counterValueCurrency })
}

/** The typed data as wallets sign it. */
export function toTypedData(payload: WithdrawQuotePayload): string {
  if ('hyperCoreAction' in payload) {
    return JSON.stringify((payload.hyperCoreAction as { typedData: object }).typedData)
  }
  const { domain, types, value } = payload.typedData as z.infer<
    (typeof payloadSchema.options)[1]
  >['typedData']
  return JSON.stringify({ domain, types, primaryType: findPrimaryType(types), message: value })
}

/** The type that no other one is made of. */
function findPrimaryType(types: z.infer<typeof typesSchema>): string {
  const parts = Object.values(types).flatMap(fields =>
    fields.map(({ type }) => type.replace(/\[.*$/, '')),
  )
  const names = Object.keys(types).filter(name => name !== 'EIP712Domain')
  return names.find(name => !parts.includes(name)) ?? ''
}
