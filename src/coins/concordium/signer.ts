import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { createConcordiumContextModule } from '#clear-signing/concordium/concordium.ts'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature, readVersion } from '#device/commands/app-replies.ts'
import { type AppApdu, createAppRequests } from '#device/commands/app-request.ts'
import { required } from '#device/commands/define-command.ts'
import { loadCertificateCommand } from '#device/commands/load-certificate.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { type CredentialPiece, CredentialStep } from './onboarding/credential.ts'
import { ConcordiumTransactionType, uint } from './transaction/encode-transaction.ts'

// The form of the path, the pieces of a credential and the proof of an address were never tried with a
// device.

const CLASS = 0xe0
const Instruction = {
  GetPublicKey: 0x01,
  SignTransfer: 0x02,
  SignCredentialDeployment: 0x04,
  GetChallenge: 0x23,
  /** Unverified. */
  VerifyAddress: 0x24,
  SignPlt: 0x27,
  SignTransferWithMemo: 0x32,
  GetConfiguration: 0x40,
}
/** It comes before the pieces of the credential. */
const CREDENTIAL_PATH = 0x0a

/** Header and kind, then the recipient and the memo's length. */
const KIND_AT = 60
const MEMO_AT = KIND_AT + 1 + 32 + 2
const AMOUNT_LENGTH = 8

const { ask, need } = createAppRequests(CLASS)

export const concordiumSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: CLASS })
  return {
    getAppConfiguration: () =>
      app.ask([{ ins: Instruction.GetConfiguration }], reply => ({ version: readVersion(reply) })),

    async getAddress(path: string, { verify = false } = {}) {
      const request = {
        ins: Instruction.GetPublicKey,
        p1: verify ? 0 : 1,
        data: serializeDerivationPath(path),
      }
      const publicKey = await app.ask([request], readKey, verify ? 'VerifyAddress' : 'None')
      // The chain gives the address.
      return { publicKey, address: publicKey }
    },

    getChallenge: () => app.ask(challengeRequest.apdus, challengeRequest.read),

    /** The device shows the account's address. */
    verifyAddress: (path: string, account: Account) =>
      app.runTask(
        'verify address',
        device => verifyAddress(device, path, account),
        'VerifyAddress',
      ),

    async signTransaction(path: string, transaction: string, { maxFee = 0n } = {}) {
      const apdus = listApdus(serializeDerivationPath(path), hexToBytes(transaction), maxFee)
      return bytesToHex(await app.ask(apdus, readSignature, 'SignTransaction'))
    },

    async signCredentialDeployment(path: string, pieces: CredentialPiece[]) {
      const first = { p1: CREDENTIAL_PATH, data: serializeDerivationPath(path) }
      const others = pieces.flatMap(({ step: p1, data }) =>
        p1 === CredentialStep.Proof
          ? splitInChunks(data).map(({ chunkedData }) => ({ p1, data: chunkedData }))
          : [{ p1, data }],
      )
      const apdus = [first, ...others].map(apdu => ({
        ins: Instruction.SignCredentialDeployment,
        ...apdu,
      }))
      return bytesToHex(await app.ask(apdus, readSignature, 'SignTransaction'))
    },
  }
})

const readKey = (reply: ApduParser): string =>
  bytesToHex(required(reply.extractFieldByLength(32), 'Public key is missing'))

const challengeRequest = {
  apdus: [{ ins: Instruction.GetChallenge }],
  read: (reply: ApduParser): string =>
    bytesToHex(required(reply.extractFieldByLength(8), 'Challenge is missing')),
}

type Account = { address: string; network: 'mainnet' | 'testnet' }

/** The device knows only its keys: a service has to sign for it whose account has which address. */
async function verifyAddress(device: DeviceSessionAccess, path: string, account: Account) {
  const data = serializeDerivationPath(path)
  const keyRequest = { apdus: [{ ins: Instruction.GetPublicKey, p1: 1, data }], read: readKey }
  const publicKey = await need(device, keyRequest)
  const challenge = await need(device, challengeRequest)
  const deviceModelId = device.getDeviceModel().id
  const input = { ...account, publicKey, challenge, deviceModelId }
  const [proof] = await createConcordiumContextModule().getContexts(input)
  if (proof?.type === 'ERROR') throw proof.error
  if (proof?.type !== 'CONCORDIUM_ACCOUNT_OWNERSHIP')
    throw new Error('No service confirms whose account it is')
  if (proof.certificate) await device.sendCommand(loadCertificateCommand(proof.certificate))
  const parts = splitInChunks(concatBytes(data, hexToBytes(proof.payload)))
  const apdus = parts.map(({ chunkedData, extend }) => ({
    ins: Instruction.VerifyAddress,
    p1: Number(extend),
    data: chunkedData,
  }))
  return ask(device, { apdus, read: () => undefined })
}

/** The device also shows the fee, which the transaction itself does not name. */
function listApdus(path: Uint8Array, transaction: Uint8Array, maxFee: bigint): AppApdu[] {
  const fee = uint(maxFee, 8)
  const kind = transaction[KIND_AT]
  switch (kind) {
    case ConcordiumTransactionType.Transfer:
      return [{ ins: Instruction.SignTransfer, p2: 1, data: concatBytes(path, transaction, fee) }]
    case ConcordiumTransactionType.TransferWithMemo: {
      const ins = Instruction.SignTransferWithMemo
      const amountAt = transaction.length - AMOUNT_LENGTH
      return [
        { ins, p1: 1, p2: 1, data: concatBytes(path, transaction.subarray(0, MEMO_AT), fee) },
        ...splitInChunks(transaction.subarray(MEMO_AT, amountAt)).map(({ chunkedData: data }) => ({
          ins,
          p1: 2,
          data,
        })),
        { ins, p1: 3, data: transaction.subarray(amountAt) },
      ]
    }
    case ConcordiumTransactionType.TokenUpdate: {
      const ins = Instruction.SignPlt
      // The token's id has its length before it, and the length of the operations behind it.
      const operationsAt = KIND_AT + 2 + (transaction[KIND_AT + 1] ?? 0) + 4
      return [
        { ins, p2: 1, data: concatBytes(path, transaction.subarray(0, operationsAt), fee) },
        ...splitInChunks(transaction.subarray(operationsAt)).map(({ chunkedData: data }) => ({
          ins,
          p1: 1,
          data,
        })),
      ]
    }
    default:
      throw new Error(
        `Unsupported transaction type: ${kind}. Expected Transfer (3), TransferWithMemo (22) or TokenUpdate (27).`,
      )
  }
}
