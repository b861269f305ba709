import { z } from 'zod'

// What the card's issuer answers, as far as the wallet reads it. Amounts are decimal texts.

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
  panLast4: z.string().optional(),
  cardAddedToDigitalWallet: z.boolean().optional(),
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
  dateTime: z.string(),
  sign: signSchema,
  /** "SHOP, CITY" */
  merchantNameLocation: z.string(),
  mccCategory: z.string(),
  transactionCurrency: z.string(),
  /** Without a sign. */
  amountInTransactionCurrency: z.string(),
  /** "CONFIRMED", "PENDING", "DECLINED" or "REVERTED" */
  status: z.string(),
  declineReason: z.string().nullish(),
  fundingSources: z.array(fundingSourceSchema).default([]),
  cashback: cashbackSchema.nullish(),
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

export const cardDetailsTokenSchema = z.object({
  token: z.string(),
  imageUrl: z.url({ protocol: /^https?$/ }),
})

/** It answers status 200 also when nothing was saved. */
export const savedSchema = z.object({ success: z.literal(true) })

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
