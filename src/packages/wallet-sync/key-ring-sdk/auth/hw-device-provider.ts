import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { firstValueFrom, from, type Observable } from 'rxjs'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduDevice } from '#packages/wallet-sync/key-ring-protocol/apdu-device.ts'
import { credentialToJSON } from '#packages/wallet-sync/key-ring-protocol/pub-key-credential.ts'
import { TrustchainNotAllowed } from '../trustchain.ts'
import { readChallengeFor } from './challenge-response.ts'
import { type JwtPolicy, runWithJwt } from './run-with-jwt.ts'
import { type JWT, type TrustchainApi, trustchainApi } from './trustchain-api.ts'

export type TrustchainDeviceCallbacks = {
  /** Around each use of the device, also when it fails. */
  onStartRequestUserInteraction?(): void
  onEndRequestUserInteraction?(): void
  /** The key ring that the device's seed has, if any. */
  onInitialResponse?(trustchains: Record<string, unknown>): void
}

export type WithDevice = (
  deviceId: string,
) => <Value>(job: (transport: DeviceTransport) => Observable<Value>) => Observable<Value>

type Job<Input, Result> = (input: Input) => Promise<Result>

/** Work for the trustchain that the device's seed must allow. */
export class HWDeviceProvider {
  private readonly api: TrustchainApi
  private readonly withDevice: WithDevice
  private jwt: JWT | undefined
  /** The key of the seed that logged in last, in hexadecimal. */
  seedKey: string | undefined

  constructor(apiBaseUrl: string, withDevice: WithDevice) {
    this.api = trustchainApi(apiBaseUrl)
    this.withDevice = withDevice
  }

  withJwt<Result>(
    deviceId: string,
    job: Job<JWT, Result>,
    policy?: JwtPolicy,
    callbacks?: TrustchainDeviceCallbacks,
  ): Promise<Result> {
    const keepJwt = (jwt: JWT) => {
      this.jwt = jwt
      return job(jwt)
    }
    const authenticate = () => this._authWithDevice(deviceId, callbacks)
    return runWithJwt(keepJwt, this.jwt, authenticate, this.api.refreshAuth, policy)
  }

  async withHw<Result>(
    deviceId: string,
    job: Job<ApduDevice, Result>,
    callbacks?: TrustchainDeviceCallbacks,
  ): Promise<Result> {
    callbacks?.onStartRequestUserInteraction?.()
    try {
      return await firstValueFrom(
        this.withDevice(deviceId)(transport => from(job(new ApduDevice(transport)))),
      )
    } catch (error) {
      throw this.explain(error)
    } finally {
      callbacks?.onEndRequestUserInteraction?.()
    }
  }

  async refreshJwt(deviceId: string, callbacks?: TrustchainDeviceCallbacks): Promise<void> {
    this.jwt = await this.withJwt(deviceId, this.api.refreshAuth, 'cache', callbacks)
  }

  clearJwt(): void {
    this.jwt = undefined
  }

  async _authWithDevice(deviceId: string, callbacks?: TrustchainDeviceCallbacks): Promise<JWT> {
    const challenge = await this.api.getAuthenticationChallenge()
    readChallengeFor(this.api.host, challenge)
    const { pubkeyCredential, signature, attestationResult } = await this.withHw(
      deviceId,
      device => device.getSeedId(hexToBytes(challenge.tlv)),
      callbacks,
    )
    this.seedKey = bytesToHex(pubkeyCredential.publicKey)
    return this.api.postChallengeResponse({
      challenge: challenge.json,
      signature: {
        credential: credentialToJSON(pubkeyCredential),
        signature: bytesToHex(signature),
        attestation: bytesToHex(attestationResult),
      },
    })
  }

  private explain(error: unknown): unknown {
    if (!isErrorNamed(error, 'TransportStatusError')) return error
    const { statusCode } = error as Error & { statusCode?: number }
    if (
      statusCode === StatusCodes.USER_REFUSED_ON_DEVICE ||
      statusCode === StatusCodes.CONDITIONS_OF_USE_NOT_SATISFIED
    ) {
      return new UserRefusedOnDevice()
    }
    if (statusCode !== StatusCodes.SW_BAD_STATE) return error
    this.clearJwt()
    return new TrustchainNotAllowed()
  }
}
