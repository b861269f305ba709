import type { Intent } from '#core/model/coin-api.ts'
import type { CantonOffer } from '../account.ts'

/** What the wallet knows beside the common fields. */
export type CantonIntentData = {
  type: 'canton'
  /** Of the offer that is accepted, refused or taken back. */
  offer?: CantonOffer | undefined
  expireInSeconds: number
  pickingStrategy?: string | undefined
  /** Of how many coins the account's balance of the asset consists. */
  coinCount: number
}

export type CantonIntent = Intent<CantonIntentData>

/** How long a recipient has to accept a payment, in the order in which they are offered. */
export const CantonPendingTransferWindow = {
  THREE_HOURS: '3h',
  SIX_HOURS: '6h',
  ONE_DAY: '1d',
  ONE_WEEK: '1w',
  ONE_MONTH: '1m',
} as const

const HOUR = 60 * 60
const DAY = 24 * HOUR

export const transferWindows = [
  { id: CantonPendingTransferWindow.THREE_HOURS, textKey: 'threeHours', seconds: 3 * HOUR },
  { id: CantonPendingTransferWindow.SIX_HOURS, textKey: 'sixHours', seconds: 6 * HOUR },
  { id: CantonPendingTransferWindow.ONE_DAY, textKey: 'oneDay', seconds: DAY },
  { id: CantonPendingTransferWindow.ONE_WEEK, textKey: 'oneWeek', seconds: 7 * DAY },
  { id: CantonPendingTransferWindow.ONE_MONTH, textKey: 'oneMonth', seconds: 30 * DAY },
] as const

export const DEFAULT_WINDOW = DAY

export const findTransferWindow = (seconds?: number) =>
  transferWindows.find(window => window.seconds === seconds) ?? transferWindows[2]
