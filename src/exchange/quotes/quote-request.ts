import { z } from 'zod'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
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

const amount = z.union([z.string(), z.number()])
const fee = z.object({ currencyId: z.string(), amount })
const answerSchema = z.object({
  quotes: z.array(
    z.looseObject({
      provider: z.string(),
      quoteId: z.string().optional(),
      customFields: z.record(z.string(), z.unknown()).optional(),
      quoteDetails: z.looseObject({
        receiveAmount: amount,
        estimatedNetworkFee: fee.optional(),
        approvalNetworkFee: fee.optional(),
        networkFees: z.object({ currencyId: z.string().optional() }).optional(),
      }),
    }),
  ),
  errors: z
    .array(
      z.object({
        code: z.string(),
        message: z.string().optional(),
        parameter: z
          .object({ minAmount: amount.optional(), maxAmount: amount.optional() })
          .optional(),
      }),
    )
    .default([]),
})
export type QuoteAnswer = z.infer<typeof answerSchema>

/** Asks the providers for their price. No text gives this request: path and fields are unverified. */
export async function fetchQuotes(
  request: ResolvedRequest<QuoteRequest>,
  o: { providers?: string[]; counterValueCurrency: string },
): Promise<QuoteAnswer> {
  const { sendAccountId: _, receiveAccountId: __, ...data } = request
  const answer = await network({
    method: 'POST',
    url: swapServiceUrl('/quote'),
    data: { ...data, ...o },
    headers: commonSwapHeaders(),
  })
  return answerSchema.parse(answer.data)
}
