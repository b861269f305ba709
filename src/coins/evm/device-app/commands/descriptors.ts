import type {
  ClearSignContextSuccess,
  EthereumContextType,
} from '#clear-signing/core/clear-sign-context.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { AppApdu } from '#device/commands/app-request.ts'
import type { CommandResult, CommandSender } from '#device/commands/command.ts'
import { MalformedDeviceDataError, toKitError } from '#device/commands/command-errors.ts'
import { loadCertificateCommand } from '#device/commands/load-certificate.ts'
import { networkCodes, safeCodes, unverifiedInstructions } from './app-codes.ts'
import {
  askEthereumApp,
  type EthereumRequest,
  inParts,
  readNothing,
  withLength,
} from './ethereum-request.ts'

export type EthereumContext = ClearSignContextSuccess<EthereumContextType>

const inOne =
  (ins: number) =>
  (data: Uint8Array): AppApdu[] => [{ ins, data }]
const inSeveral = (ins: number, p2?: number) => (data: Uint8Array) =>
  inParts(withLength(data), isFirst => ({ ins, p1: Number(isFirst), p2 }))

/** How the app is told each kind of description. */
const carriers: Record<EthereumContextType, (descriptor: Uint8Array) => AppApdu[]> = {
  ETHEREUM_TOKEN: inOne(0x0a),
  ETHEREUM_EXTERNAL_PLUGIN: inOne(0x12),
  ETHEREUM_PLUGIN: inOne(unverifiedInstructions.setPlugin),
  ETHEREUM_NFT: inOne(unverifiedInstructions.provideNft),
  ETHEREUM_TRUSTED_NAME: inSeveral(0x22),
  ETHEREUM_TRANSACTION_INFO: inSeveral(0x26),
  ETHEREUM_TRANSACTION_FIELD_DESCRIPTION: inSeveral(0x28),
  ETHEREUM_ENUM: inSeveral(unverifiedInstructions.provideEnumValue),
  ETHEREUM_PROXY_INFO: inSeveral(unverifiedInstructions.provideProxy),
  ETHEREUM_GATED_SIGNING: inSeveral(0x38),
  ETHEREUM_SAFE: inSeveral(0x36, safeCodes.account),
  ETHEREUM_SIGNER: inSeveral(0x36, safeCodes.signer),
  ETHEREUM_DYNAMIC_NETWORK: inSeveral(0x30, networkCodes.configuration),
  ETHEREUM_DYNAMIC_NETWORK_ICON: icon =>
    inParts(icon, isFirst => ({ ins: 0x30, p1: Number(isFirst), p2: networkCodes.icon })),
  ETHEREUM_TRANSACTION_CHECK: check =>
    inParts(withLength(check), isFirst => ({ ins: 0x32, p2: Number(isFirst) })),
}

/** Gives the device a description, after the certificate of the key that signed it. */
export async function provideContext(
  device: CommandSender,
  { type, payload, certificate }: EthereumContext,
): Promise<CommandResult<void>> {
  // What the certificate was needed for fails by itself.
  if (certificate) await device.sendCommand(loadCertificateCommand(certificate))
  const descriptor = readHex(payload)
  if (!descriptor) return { error: new MalformedDeviceDataError(`${type} holds no bytes`) }
  try {
    const apdus = carriers[type](descriptor)
    return await askEthereumApp(device, { apdus, read: readNothing })
  } catch (error) {
    return { error: toKitError(error) }
  }
}

/** Tells in which of its few places the device keeps the token. */
export function provideTokenRequest(descriptor: string): EthereumRequest<number> {
  return {
    apdus: carriers.ETHEREUM_TOKEN(readHex(descriptor) ?? new Uint8Array()),
    read: reply => reply.extract8BitUInt() ?? 0,
  }
}
