import { ed25519 } from '@noble/curves/ed25519.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import {
  address,
  appendTransactionMessageInstruction,
  type Blockhash,
  compileTransaction,
  createNoopSigner,
  createTransactionMessage,
  getBase64EncodedWireTransaction,
  type Instruction,
  pipe,
  setTransactionMessageFeePayer,
  setTransactionMessageLifetimeUsingBlockhash,
} from '@solana/kit'
import { getTransferSolInstruction } from '@solana-program/system'
import { getTransferCheckedInstruction } from '@solana-program/token'
import { firstValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { DmkTransportAdapter } from '#device/device-access/kit-adapter.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import { friend, owner } from '#sandbox/families/solana.ts'
import { buildOffchainMessage } from './device-app/formats/offchain-message.ts'
import { createSignerSolana } from './device-app/signer/signer-solana.ts'
import { createSolanaSigner, solanaSigner } from './signer.ts'

const path = "44'/501'/0'"
const payer = createNoopSigner(address(owner))
const target = address(friend)

let bench: SandboxWithKit
let transport: DmkTransportAdapter
beforeAll(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ apps: ['Solana@1.9.1'], answers: { answer: 'approve', after: 0 } })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  transport = new DmkTransportAdapter(bench.kit, await bench.kit.connect(device))
  await actionOutput(createSignerSolana(transport).getAddress(path))
})
afterAll(() => bench.stop())

const write = (instruction: Instruction) =>
  pipe(
    createTransactionMessage({ version: 'legacy' }),
    message => setTransactionMessageFeePayer(payer.address, message),
    message =>
      setTransactionMessageLifetimeUsingBlockhash(
        { blockhash: owner as Blockhash, lastValidBlockHeight: 1n },
        message,
      ),
    message => appendTransactionMessageInstruction(instruction, message),
    compileTransaction,
  )

test('an app that cannot be told who gets a token has to be updated first', async () => {
  const signer = createSolanaSigner(transport)
  const coins = write(getTransferSolInstruction({ source: payer, destination: target, amount: 1n }))
  const signature = await signer.signTransaction(path, getBase64EncodedWireTransaction(coins))
  const key = base58.decode(owner)
  expect(ed25519.verify(hexToBytes(signature), Uint8Array.from(coins.messageBytes), key)).toBe(true)

  const accounts = { source: target, mint: target, destination: target, authority: payer }
  const tokens = write(getTransferCheckedInstruction({ ...accounts, amount: 1n, decimals: 1 }))
  const refused = signer.signTransaction(path, getBase64EncodedWireTransaction(tokens))
  await expect(refused).rejects.toMatchObject({ name: 'UpdateYourApp', managerAppName: 'Solana' })
})

test('a text is signed for the account that it is asked of', async () => {
  const account = makeTestAccount(owner, { freshAddress: owner, freshAddressPath: path })
  const text = 'Grüße'
  const prepared = solanaSigner.messageSigner?.prepareMessageToSign?.({ account, message: text })
  const signed = await solanaSigner.messageSigner?.signMessage(transport, account, prepared)
  const signer = base58.decode(owner)
  const envelope = buildOffchainMessage(new TextEncoder().encode(text), { version: 0, signer })
  expect(ed25519.verify(hexToBytes(signed?.signature ?? ''), envelope, signer)).toBe(true)
})
