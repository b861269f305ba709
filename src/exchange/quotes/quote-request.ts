import { z } from 'zod'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { listOf } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { type KnownAccount, resolveWalletApiAccountId } from '../known-accounts.ts'
import { commonSwapHeaders, swapServiceUrl } from '../swap-service/swap-client.ts'

export type QuoteRequest = {
  /** The ids that apps know. */
  sendAccountId: string
  receiveAccountId: string
  /** In whole units. */
  amountFrom?: string
  /** Of the accounts, unless others are given. */
  sendCurrencyId?: string
  receiveCurrencyId?: string
  sendAddress?: string
  receiveAddress?: string
  networkFeesCurrencyId?: string
}

type ResolvedRequest<Request> = Request &
  Required<
    Pick<QuoteRequest, 'sendCurrencyId' | 'receiveCurrencyId' | 'sendAddress' | 'receiveAddress'>
  >

/** Nothing when an account is not there. */
export function resolveQuoteRequest<Request extends QuoteRequest>(
  request: Request,
  accounts: readonly KnownAccount[],
): ResolvedRequest<Request> | undefined {
  const from = resolveWalletApiAccountId(accounts, request.sendAccountId)
  const to = resolveWalletApiAccountId(accounts, request.receiveAccountId)
  const sendCurrencyId = request.sendCurrencyId ?? (from && getAccountCurrency(from.account).id)
  const receiveCurrencyId = request.receiveCurrencyId ?? (to && getAccountCurrency(to.account).id)
  const sendAddress = request.sendAddress ?? from?.mainAccount.freshAddress
  const receiveAddress = request.receiveAddress ?? to?.mainAccount.freshAddress
  if (!(sendCurrencyId && receiveCurrencyId && sendAddress && receiveAddress)) return undefined
  const { networkFeesCurrencyId: given, ...others } = request
  const networkFeesCurrencyId = given || from?.mainAccount.currency.id
  return {
    ...others,
    sendCurrencyId,
    receiveCurrencyId,
    sendAddress,
    receiveAddress,
    ...(networkFeesCurrencyId && { networkFeesCurrencyId }),
  } as ResolvedRequest<Request>
}

/** Services write null for what they leave out, too. */
const optional = <Schema extends z.ZodType>(field: Schema) =>
  field.nullish().transform(value => value ?? undefined)

const amount = z.union([z.string(), z.number()])
const fee = optional(z.object({ currencyId: z.string(), amount }))
const answerSchema = z.object({
  quotes: listOf(
    z.looseObject({
      provider: z.string(),
      quoteId: optional(z.string()),
      // As it came, nulls included: the user signs a part of it.
      customFields: optional(z.record(z.string(), z.unknown())),
      quoteDetails: z.looseObject({
        receiveAmount: amount,
        estimatedNetworkFee: fee,
        approvalNetworkFee: fee,
        networkFees: optional(z.object({ currencyId: optional(z.string()) })),
      }),
    }),
  ),
  errors: listOf(
    z.object({
      code: z.string(),
      message: optional(z.string()),
      parameter: optional(z.object({ minAmount: optional(amount), maxAmount: optional(amount) })),
    }),
  ),
})
export type QuoteAnswer = z.infer<typeof answerSchema>

/** Asks the providers for their price. Unverified: the path and the fields of the request. */
export async function fetchQuotes(
  request: ResolvedRequest<QuoteRequest>,
  o: { providers?: string[]; counterValueCurrency: string },
): Promise<QuoteAnswer> {
  const { sendAccountId: _, receiveAccountId: __, ...data } = request
  const answer = await network({
    method: 'POST',
    isQuestion: true,
    url: swapServiceUrl('/quote'),
    data: { ...data, ...o },
    headers: commonSwapHeaders(),
  })
  return answerSchema.parse(answer.data)
}
