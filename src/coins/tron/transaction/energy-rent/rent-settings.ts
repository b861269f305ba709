import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'

const text = z.string().trim().min(1)

/** `energyRent` in the currency's configuration. Without it, nobody lends. */
const settingsSchema = z.object({
  provider: z.literal('tronify'),
  tronify: z.object({
    url: text,
    /** Tells the service who sends its customers. */
    sourceFlag: text,
    rentalDurationSeconds: z.number().min(1).default(600),
    rentalExtraTrx: z.number().min(0).default(0),
    /** How far a price may rise after the user has agreed to it. */
    rentPriceMargin: z.number().min(0).lt(1).default(0.05),
    /** The only addresses that a payment may go to. */
    payees: z.array(text).min(1),
    /** The most that a rent may cost, in millionths of a USDT. */
    costCap: z.number().int().positive().transform(BigInt),
  }),
})

export type RentSettings = z.output<typeof settingsSchema>['tronify']

export async function readRentSettings({ config }: CoinApiContext): Promise<RentSettings> {
  return settingsSchema.parse((await config()).energyRent).tronify
}

export async function hasRentSettings({ config }: CoinApiContext): Promise<boolean> {
  return settingsSchema.safeParse((await config()).energyRent).success
}
