import { hexToBytes } from '@noble/hashes/utils.js'
import { encode } from 'cborg'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { CardanoNetworkParameters } from '../network-parameters.ts'

type StakeCredential = { keyPath: string }

export type SigningCertificate = {
  type: 'REGISTRATION' | 'DELEGATION' | 'DEREGISTRATION' | 'VOTE_DELEGATION_ABSTAIN'
  params: { stakeCredential: StakeCredential; deposit?: string; poolKeyHashHex?: string }
}

export type SigningOutput = {
  amount: string
  /** By policy id and name, both in hexadecimal. */
  tokenBundle: { policyId: string; assetName: string; amount: string }[]
  destination:
    | { isDeviceOwnedAddress: true; params: { spendingPath: string; stakingPath: string } }
    | { isDeviceOwnedAddress: false; params: { addressHex: string } }
}

/** What the device shows and signs. It writes the transaction anew from these fields. */
export type CardanoSigningRequest = {
  inputs: { txHashHex: string; outputIndex: number }[]
  outputs: SigningOutput[]
  certificates: SigningCertificate[]
  withdrawals: { stakeCredential: StakeCredential; amount: string }[]
  fee: string
  ttl: number
  /** The hash of the memo's bytes, in hexadecimal. */
  auxiliaryData?: string
}

/** As the ledger numbers them, in the form with a deposit. */
const certificateNumbers: Partial<Record<string, number>> = {
  REGISTRATION: 7,
  DELEGATION: 2,
  DEREGISTRATION: 8,
  VOTE_DELEGATION_ABSTAIN: 9,
}

/** The request in the form in which it goes to the app. Unverified, like all of its protocol. */
export function writeDeviceRequest(
  request: CardanoSigningRequest,
  { networkId, protocolMagic }: CardanoNetworkParameters,
): Uint8Array {
  const { inputs, outputs, certificates, withdrawals, fee, ttl, auxiliaryData } = request
  return encode([
    [networkId, protocolMagic],
    inputs.map(({ txHashHex, outputIndex }) => [hexToBytes(txHashHex), outputIndex]),
    outputs.map(({ destination, amount, tokenBundle }) => [
      writeDestination(destination),
      BigInt(amount),
      tokenBundle.map(token => [
        hexToBytes(token.policyId),
        hexToBytes(token.assetName),
        BigInt(token.amount),
      ]),
    ]),
    certificates.map(writeCertificate),
    withdrawals.map(({ stakeCredential, amount }) => [
      splitDerivationPath(stakeCredential.keyPath),
      BigInt(amount),
    ]),
    BigInt(fee),
    ttl,
    auxiliaryData ? hexToBytes(auxiliaryData) : null,
  ])
}

const writeDestination = ({ isDeviceOwnedAddress, params }: SigningOutput['destination']) =>
  isDeviceOwnedAddress
    ? [params.spendingPath, params.stakingPath].map(splitDerivationPath)
    : hexToBytes(params.addressHex)

function writeCertificate({ type, params }: SigningCertificate) {
  const number = certificateNumbers[type]
  if (number === undefined) throw new Error('Invalid Certificate type')
  const { stakeCredential, deposit, poolKeyHashHex } = params
  const detail = deposit ? BigInt(deposit) : poolKeyHashHex ? hexToBytes(poolKeyHashHex) : null
  return [number, splitDerivationPath(stakeCredential.keyPath), detail]
}
