import type { DeviceModelId } from '#core/device-models/device-model.ts'

export type SigningMethod = 'ETH_SIGN_TRANSACTION' | 'ETH_SIGN_TYPED_DATA' | 'SOL_SIGN_TRANSACTION'

export type BlindSignReason =
  'UNRECOGNIZED_PROGRAM' | 'STALE_DESCRIPTOR' | 'NO_CLEAR_SIGNING_CONTEXT'

type AnyEvent = {
  signatureId: string
  isBlindSign: boolean
  /** The called contract or program. */
  targetAddress: string | null
  /** Null unless signed blind. */
  blindSignReason: BlindSignReason | null
  modelId: DeviceModelId
  signerAppVersion: string
  deviceVersion: string | null
}

export type BlindSigningEvent = AnyEvent & {
  signingMethod: Exclude<SigningMethod, 'SOL_SIGN_TRANSACTION'>
  chainId: number | null
  ethContext: { clearSigningType: string; partialContextErrors: number } | null
}

export type SigningEvent = AnyEvent & {
  sessionId?: string | null
  platform?: string | null
  appVersion?: string | null
  platformOS?: string | null
  platformVersion?: string | null
  kovaAppContext?: unknown
} & (
    | {
        chain: 'ETH'
        signingMethod: Exclude<SigningMethod, 'SOL_SIGN_TRANSACTION'>
        chainId: number | null
        selectorId?: string
        clearSigningType?: string
        partialContextErrors?: number
      }
    | {
        chain: 'SOL'
        signingMethod: 'SOL_SIGN_TRANSACTION'
        programIds: string[]
        unrecognizedPrograms: string[]
        transactionSignature?: string
      }
  )

/** Tells the maker how people sign. Never changes the outcome of a signature. */
export type SigningReporter = {
  report(event: BlindSigningEvent): Promise<unknown>
  signReport(event: SigningEvent): Promise<unknown>
}
