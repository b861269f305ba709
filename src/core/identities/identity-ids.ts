const NIL_UUID = '00000000-0000-0000-0000-000000000000'

/**
 * An identifier of this installation or its user. Its text comes out only through an export that
 * names its reader, so that it cannot slip into logs and messages.
 */
abstract class Identity {
  readonly #text: string

  constructor(text: string = NIL_UUID) {
    this.#text = text
  }

  exportForPersistence(): string {
    return this.#text
  }

  /** Leaves it out of JSON: a stored placeholder would pass for an id later. */
  toJSON(): undefined {
    return undefined
  }

  toString(): string {
    return '[redacted]'
  }
}

export class UserId extends Identity {
  exportUserIdForAnalytics = () => this.exportForPersistence()
  exportUserIdForPushDevicesService = () => this.exportForPersistence()
  exportUserIdForRestova = () => this.exportForPersistence()
  exportUserIdForUserLogs = () => this.exportForPersistence()
}

export class DatadogId extends Identity {
  exportDatadogIdForDatadog = () => this.exportForPersistence()
}

export class PortfolioId extends Identity {}

export class DeviceId extends Identity {
  exportDeviceIdForPushDevicesService = () => this.exportForPersistence()
}

/** True before the identities are loaded. */
export function isNilUserId(userId: UserId): boolean {
  return userId.exportForPersistence() === NIL_UUID
}

export function isValidIdentityString(value: unknown): value is string {
  return typeof value === 'string' && value.trim() !== '' && value !== NIL_UUID
}
