import { z } from 'zod'
import { delay } from '#core/async/retry.ts'
import { readHex } from '#core/encoding/hex.ts'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import {
  type SwapStatusAnswer,
  type SwapStatusRequest,
  SwapStatusValue,
} from '../types/swap-status.ts'

/** Tells the service which parts of the wallet a user has. */
export type SwapFlags = { wallet40Ux?: boolean }

export const MOCK_DURATION = 800

export function isSwapMockMode(): boolean {
  return getEnv('MOCK') !== '' && !getEnv('PLAYWRIGHT_RUN')
}

export const swapServiceUrl = (path: string) => serviceUrl(getEnv('SWAP_API_BASE'), path)

/** Unverified: the name of this header. */
export function commonSwapHeaders(): Record<string, string> {
  const address = getEnv('SWAP_USER_IP')
  return address ? { 'x-swap-user-ip': address } : {}
}

export const flagHeaders = ({ wallet40Ux }: SwapFlags = {}): Record<string, string> =>
  wallet40Ux ? { 'x-taliso-client-v4-ux': 'true' } : {}

export type SwapPayloadRequest = {
  provider: string
  /** What the device gave when the exchange began. */
  deviceTransactionId: string
  /** Ids of currencies. */
  from: string
  to: string
  /** Of the receiving and of the sending account. */
  address: string
  refundAddress: string
  /** In whole units, as the user wrote it. */
  amountFrom: string
  amountFromInSmallestDenomination: string
  /** Of the quote. */
  rateId?: string
}

const hexBytes = z.string().transform((text, context) => {
  const bytes = readHex(text)
  if (!bytes) context.addIssue({ code: 'custom', message: 'no bytes in hexadecimal' })
  return bytes ?? z.NEVER
})

const payloadSchema = z.object({
  binaryPayload: hexBytes,
  signature: hexBytes,
  payinAddress: z.string().min(1),
  swapId: z.string().min(1),
  payinExtraId: z.string().nullish(),
  extraTransactionParameters: z.string().nullish(),
})
/** An offer that its provider has signed for the device. */
export type SignedSwap = z.infer<typeof payloadSchema>

export async function requestSwapPayload(
  request: SwapPayloadRequest,
  { correlationId, flags }: { correlationId?: string; flags?: SwapFlags } = {},
): Promise<SignedSwap> {
  const { data } = await network({
    method: 'POST',
    url: swapServiceUrl('/swap'),
    data: request,
    headers: { ...(correlationId && { 'x-correlation-id': correlationId }), ...flagHeaders(flags) },
  })
  return payloadSchema.parse(data)
}

const statusSchema = z.object({
  provider: z.string(),
  swapId: z.string(),
  status: z.enum(SwapStatusValue).catch('unknown'),
  finalAmount: z
    .union([z.string(), z.number().transform(String)])
    .nullish()
    .transform(amount => amount || undefined),
})

export async function fetchSwapStatuses(
  requests: SwapStatusRequest[],
): Promise<SwapStatusAnswer[]> {
  if (isSwapMockMode()) {
    await delay(MOCK_DURATION)
    return requests.map(({ provider, swapId }) => ({ provider, swapId, status: 'finished' }))
  }
  const { data } = await network({
    method: 'POST',
    url: swapServiceUrl('/swap/status'),
    isQuestion: true,
    data: requests,
    headers: commonSwapHeaders(),
  })
  const answers = z.array(z.unknown()).parse(data)
  return readRecords('swap', answers, answer => [statusSchema.parse(answer)])
}

export async function getSwapStatus(
  request: SwapStatusRequest,
): Promise<SwapStatusAnswer | undefined> {
  return (await fetchSwapStatuses([request]))[0]
}
