import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { delay } from '#core/async/retry.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { network } from '#core/network/network.ts'
import {
  commonSwapHeaders,
  flagHeaders,
  isSwapMockMode,
  MOCK_DURATION,
  type SwapFlags,
  swapServiceUrl,
} from './swap-client.ts'

type SwapIntent = {
  provider: string
  fromAccountAddress?: string
  toAccountAddress?: string
  /** In the smallest unit. */
  fromAmount?: string
}

type CommonReport = SwapIntent & {
  swapId?: string
  swapAppVersion?: string
  flags?: SwapFlags
  sourceCurrencyId?: string
  targetCurrencyId?: string
  /** The device's model. */
  hardwareWalletType?: string
}

export type AcceptedSwap = CommonReport & {
  /** The hash of the payment. The service does not get it. */
  transactionId: string
}

/** What an error tells about balance and fees, as decimal texts. */
export const feeErrorFields = {
  NotEnoughGas: [
    ...(['nativeBalance', 'nativeCurrency', 'totalFees', 'gasLimit', 'gasPrice'] as const),
    ...(['maxFeePerGas', 'maxPriorityFeePerGas'] as const),
  ],
  NotEnoughBalance: ['balance', 'spendableBalance', 'pendingOperationsCount'],
} as const
export type FeeErrorFields = Partial<
  Record<(typeof feeErrorFields)[keyof typeof feeErrorFields][number], string>
>

export type CancelledSwap = CommonReport &
  FeeErrorFields & {
    /** Where and why it ended. */
    swapStep: string
    statusCode: string
    errorMessage: string
    swapType?: 'fixed' | 'float'
    /** As the provider's offer has them. */
    refundAddress?: string
    payoutAddress?: string
    seedIdFrom?: string
    seedIdTo?: string
    /** What the payment carries, in hexadecimal. */
    data?: string
    exchangeAppVersion?: string
    signingAppName?: string
    signingAppVersion?: string
  }

/** Never rejects: the swap is over, whatever becomes of the report. */
export async function postSwapAccepted(swap: AcceptedSwap): Promise<null> {
  const { transactionId: _, fromAccountAddress, toAccountAddress, fromAmount, ...told } = swap
  const { provider, swapId, swapAppVersion, flags, ...others } = told
  const hashes = createSwapIntentHashes(swap)
  return report('accepted', swap, { provider, swapId, ...hashes, ...others })
}

/** Never rejects either. */
export async function postSwapCancelled(swap: CancelledSwap): Promise<null> {
  const { provider, swapId, swapAppVersion, flags, ...told } = swap
  const { fromAccountAddress, toAccountAddress, refundAddress, payoutAddress, ...facts } = told
  const { fromAmount, seedIdFrom, seedIdTo, data, ...details } = facts
  const { exchangeAppVersion, signingAppName, signingAppVersion, ...rest } = details
  const names: string[] = Object.values(feeErrorFields).flat()
  const entries = Object.entries(rest)
  const optional = {
    exchangeAppVersion,
    signingAppName,
    signingAppVersion,
    ...Object.fromEntries(entries.filter(([name]) => names.includes(name))),
  }
  return report('cancelled', swap, {
    provider,
    swapId,
    ...createSwapIntentHashes(swap),
    payloadAddressMatchAccountAddress:
      fromAccountAddress === refundAddress && toAccountAddress === payoutAddress,
    fromAmount,
    fromAccountAddress,
    maybeSeedMatch: seedIdFrom === seedIdTo,
    data,
    ...Object.fromEntries(Object.entries(optional).filter(([, value]) => value)),
    ...Object.fromEntries(entries.filter(([name]) => !names.includes(name))),
  })
}

async function report(
  outcome: 'accepted' | 'cancelled',
  { swapId, swapAppVersion, flags }: CommonReport,
  data: object,
): Promise<null> {
  if (isSwapMockMode()) {
    await delay(MOCK_DURATION)
    return null
  }
  if (!swapId) return null
  try {
    const version = swapAppVersion ? { 'x-swap-app-version': swapAppVersion } : {}
    const headers = { ...commonSwapHeaders(), ...version, ...flagHeaders(flags) }
    await network({ method: 'POST', url: swapServiceUrl(`/swap/${outcome}`), data, headers })
  } catch (error) {
    const name = outcome === 'accepted' ? 'postSwapAccepted' : 'postSwapCancelled'
    appLogger.error(`[${name}] failed to post swap ${outcome}`, { error })
  }
  return null
}

/** The same attempts of one day have the same hashes, by which the service counts them. */
export function createSwapIntentHashes(intent: SwapIntent) {
  const { provider, fromAccountAddress, toAccountAddress, fromAmount } = intent
  const currentday = new Date().toISOString().slice(0, 10)
  const facts = { fromAccountAddress, toAccountAddress, fromAmount, currentday }
  return {
    swapIntentWithProvider: hashJson({ provider, ...facts }),
    swapIntentWithoutProvider: hashJson(facts),
  }
}

const hashJson = (value: object) => bytesToHex(sha256(utf8ToBytes(JSON.stringify(value))))
