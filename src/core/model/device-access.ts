import type { CryptoCurrency } from '#core/currencies/currency.ts'

/** An open channel to a device, as device-app clients see it. The device layer implements it. */
export type DeviceTransport = {
  /** The answer with its two status bytes; rejects when these are not among the accepted ones. */
  send(
    cla: number,
    ins: number,
    p1: number,
    p2: number,
    data?: Uint8Array,
    acceptedStatuses?: number[],
  ): Promise<Uint8Array>
  exchange(apdu: Uint8Array): Promise<Uint8Array>
  /** Lets only one of these methods run at a time on the transport. */
  decorateAppAPIMethods(client: object, methodNames: string[], scrambleKey: string): void
}

/**
 * Opens the device, builds the family's signer on it, runs the job and lets the device go: at once
 * when the signal aborts.
 */
export type SignerContext<Signer> = <Result>(
  deviceId: string,
  job: (signer: Signer) => Promise<Result>,
  currency?: CryptoCurrency,
  signal?: AbortSignal,
) => Promise<Result>

export type AddressRequest = {
  path: string
  currency: CryptoCurrency
  derivationMode: string
  /** Show the address on the device and wait until the user has compared it. */
  verify?: boolean
  askChainCode?: boolean
  forceFormat?: string
  skipAppOpen?: boolean
  /** Aborts when nobody waits for the address any more. */
  signal?: AbortSignal
}

/** Families add fields; at discovery these reach the account's first sync. */
export type AddressResult = {
  address: string
  path: string
  publicKey: string
  chainCode?: string
  [detail: string]: unknown
}

export type AddressResolver = (
  transport: DeviceTransport,
  request: AddressRequest,
) => Promise<AddressResult>

/** The same with the device still to be opened. */
export type AddressFunction = (deviceId: string, request: AddressRequest) => Promise<AddressResult>
