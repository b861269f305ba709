import { z } from 'zod'

// What the card's issuer answers, as far as the wallet reads it. Amounts are decimal texts.

/** What is only shown may be missing. */
const shownText = z
  .string()
  .nullish()
  .transform(text => text ?? '')

export const cardTokensSchema = z.object({
  accessToken: z.string().min(1),
  refreshToken: z.string().min(1),
  /** Seconds. */
  expiresIn: z.number().optional(),
})

/** As OAuth 2.0 names them. */
export const grantedTokensSchema = z
  .object({
    access_token: z.string().min(1),
    refresh_token: z.string().min(1),
    expires_in: z.number().optional(),
  })
  .transform(
    ({ access_token, refresh_token, expires_in }): CardTokens => ({
      accessToken: access_token,
      refreshToken: refresh_token,
      expiresIn: expires_in,
    }),
  )

export const cardUserSchema = z.object({ id: z.string(), verificationState: z.string() })

export const cardSchema = z.object({
  id: z.string(),
  /** "ACTIVE", "FROZEN", "BLOCKED" and others */
  status: z.string(),
  panLast4: z.string().nullish(),
  cardAddedToDigitalWallet: z.boolean().nullish(),
})

const signSchema = z.enum(['DEBIT', 'CREDIT'])

const fundingSourceSchema = z.object({
  currency: z.string(),
  network: z.string().nullish(),
  amount: z.string(),
  sign: signSchema,
})

const cashbackSchema = z.object({
  amount: z.string(),
  currency: z.string(),
  fiatAmount: z.string(),
  fiatCurrency: z.string(),
})

export const cardTransactionSchema = z.object({
  id: z.string(),
  panLast4: z.string().nullish(),
  dateTime: shownText,
  sign: signSchema,
  /** "SHOP, CITY" */
  merchantNameLocation: shownText,
  mccCategory: shownText,
  transactionCurrency: z.string(),
  /** Without a sign. */
  amountInTransactionCurrency: z.string(),
  /** "CONFIRMED", "PENDING", "DECLINED" or "REVERTED" */
  status: z.string(),
  declineReason: z.string().nullish(),
  // An odd part of it must not hide the payment.
  fundingSources: z
    .array(fundingSourceSchema)
    .nullish()
    .catch(null)
    .transform(sources => sources ?? []),
  cashback: cashbackSchema.nullish().catch(null),
})

export const linkedWalletSchema = z.object({
  id: z.string(),
  address: z.string(),
  currency: z.string(),
  network: z.string(),
  /** The lowest is debited first. */
  priority: z.number(),
})

export const internalWalletSchema = z.object({
  id: z.string(),
  balance: z.string().nullish(),
  currency: z.string(),
  address: z.string().nullish(),
  addressMemo: z.string().nullish(),
  addressId: z.string().nullish(),
})

export const cardRewardSchema = z.object({
  amount: z.string(),
  currency: z.string().nullish(),
  network: z.string().nullish(),
  ratePercent: z.string(),
})

/** What the issuer shows is secret. Only on this machine, as in the sandbox, it may come in the clear. */
export function isPrivateAddress({ protocol, hostname }: URL): boolean {
  const isLocal = ['127.0.0.1', 'localhost', '[::1]'].includes(hostname)
  return protocol === 'https:' || (protocol === 'http:' && isLocal)
}

export const cardDetailsTokenSchema = z.object({
  token: z.string(),
  imageUrl: z.url().refine(address => isPrivateAddress(new URL(address))),
})

/** It answers status 200 also when nothing was saved. */
export const savedSchema = z.object({ success: z.literal(true) })
/** The same for changes whose answer may say nothing at all. */
export const notRefusedSchema = z.unknown().refine(answer => Object(answer).success !== false)

export type CardTokens = z.infer<typeof cardTokensSchema>
export type PayCardUser = z.infer<typeof cardUserSchema>
export type PayCard = z.infer<typeof cardSchema>
export type PayCardTransaction = z.infer<typeof cardTransactionSchema>
export type PayCardFundingSource = z.infer<typeof fundingSourceSchema>
export type PayCardCashback = z.infer<typeof cashbackSchema>
export type LinkedWallet = z.infer<typeof linkedWalletSchema>
export type InternalWallet = z.infer<typeof internalWalletSchema>
export type CardReward = z.infer<typeof cardRewardSchema>

/** Colours of the picture with the card's number. */
export type CardPictureColors = {
  cardBackgroundColor: string
  cardTextColor: string
  panBackgroundColor: string
  panTextColor: string
}
