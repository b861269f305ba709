import { bytesToHex } from '@noble/hashes/utils.js'
import { configureStore } from '@reduxjs/toolkit'
import { Interface, Transaction, type TransactionLike } from 'ethers'
import { firstValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createSignerEth } from '#coins/evm/device-app/kit/signer-eth.ts'
import { readHex } from '#core/encoding/hex.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import {
  type AddressBookSigner,
  createAddressBookSigner,
} from '#device/signer-kit-address-book/address-book-signer.ts'
import { recipientCheck } from '#device/signer-kit-address-book/provide-contact.ts'
import { addAddress, addContact, contacts, updateAddress } from './contacts.slice.ts'

const payee = '0x1111111111111111111111111111111111111111'
const other = '0x2222222222222222222222222222222222222222'
const usdc = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'

let bench: SandboxWithKit
let session: KitSession
let signer: AddressBookSigner
beforeAll(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ blindSigning: true })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  session = { dmk: bench.kit, sessionId: await bench.kit.connect(device) }
  signer = createAddressBookSigner(session, 'Ethereum')
})
afterAll(() => bench.stop())

/** The answer, and what the device asked; its user agrees to everything but `refused`. */
async function answer<Output>(
  running: Parameters<typeof actionOutput<Output>>[0],
  refused?: string,
) {
  const shown: string[] = []
  const buttons = setInterval(() => {
    const { question } = bench.device.screen()
    if (!question) return
    shown.push(question.title, ...(question.lines ?? []))
    if (question.title === refused) bench.device.refuse()
    else bench.device.approve()
  }, 5)
  const output = await actionOutput(running).finally(() => clearInterval(buttons))
  return { output, shown }
}

const bytes = (hex: string) => readHex(hex) ?? new Uint8Array()
const chain = { blockchainFamily: 'evm', chainId: 1 }

async function pay(fields: TransactionLike): Promise<string[]> {
  const transaction = Transaction.from({ type: 2, maxFeePerGas: 20n, gasLimit: 90_000, ...fields })
  const signing = createSignerEth(session).signTransaction(
    "44'/60'/0'/0/0",
    bytes(transaction.unsignedSerialized),
  )
  return (await answer(signing)).shown
}

test('who is paid goes by the name that the device confirmed, and by no other', async () => {
  const store = configureStore({
    reducer: { contacts: contacts.reducer },
    middleware: defaults => defaults().concat(contacts.middleware),
  })
  store.dispatch(addContact({ id: 'ann', name: 'Ann', addresses: [], isMe: false }))
  const registered = await answer(
    signer.registerExternalAddress({
      ...chain,
      contactName: 'Ann',
      scope: 'Main',
      identifier: bytes(payee),
    }),
  )
  expect(registered.shown.slice(-4)).toEqual(['Register contact', 'Ann', 'Main', payee])
  const { groupHandle, hmacProof, hmacRest } = registered.output
  const address = {
    id: 'main',
    currencyId: 'ethereum',
    label: 'Main',
    address: payee,
    device: { ...chain, hmacRest: bytesToHex(hmacRest) },
  }
  const deviceCredentials = {
    groupHandle: bytesToHex(groupHandle),
    hmacProof: bytesToHex(hmacProof),
  }
  store.dispatch(addAddress({ contactId: 'ann', address, deviceCredentials }))

  expect(await pay({ chainId: 1, to: payee, value: 1n })).toContain(`To: Ann, Main (${payee})`)
  const erc20 = new Interface(['function transfer(address to, uint256 amount)'])
  const data = erc20.encodeFunctionData('transfer', [payee, 1_000_000n])
  expect((await pay({ chainId: 1, to: usdc, data })).join()).toContain('Ann, Main')
  expect(recipientCheck.value).toMatchObject({ name: 'Ann', address: payee })
  expect((await pay({ chainId: 8453, to: payee, value: 1n })).join()).not.toContain('Ann')

  // Somebody changed the stored address, and kept the proof or made one up.
  const forged = { ...address, address: other, device: { ...address.device, hmacRest: 'ab' } }
  store.dispatch(updateAddress({ contactId: 'ann', address: forged }))
  expect((await pay({ chainId: 1, to: other, value: 1n })).join()).not.toContain('Ann')
  expect(recipientCheck.value).toEqual({ address: other, isRunning: false })
})

test('a contact gets more addresses, another name and changed entries with proofs', async () => {
  const first = { ...chain, contactName: 'Bob', scope: 'Main', identifier: bytes(payee) }
  const { output: group } = await answer(signer.registerExternalAddress(first))
  const { output: second } = await answer(
    signer.registerExternalAddress({
      ...first,
      scope: 'Second',
      identifier: bytes(other),
      existingContactGroup: group,
    }),
  )
  expect(second.groupHandle).toEqual(group.groupHandle)

  const renaming = { ...group, previousContactName: 'Bob', newContactName: 'Robert' }
  const renamed = await answer(signer.renameContact(renaming))
  expect(renamed.shown.slice(-3)).toEqual(['Rename contact', 'Bob', 'Robert'])
  expect(renamed.output).toMatchObject({ previousContactName: 'Bob', contactName: 'Robert' })

  const { groupHandle, hmacProof } = renamed.output
  const entry = { ...chain, contactName: 'Robert', groupHandle, hmacProof }
  const moved = await answer(
    signer.editExternalAddressIdentifier({
      ...entry,
      scope: 'Main',
      previousIdentifier: bytes(payee),
      newIdentifier: bytes(usdc),
      hmacRest: group.hmacRest,
    }),
  )
  const relabelled = await answer(
    signer.editExternalAddressScope({
      ...entry,
      previousScope: 'Main',
      newScope: 'Old one',
      identifier: bytes(usdc),
      hmacRest: moved.output.hmacRest,
    }),
  )
  expect(relabelled.shown.slice(-4)).toEqual([
    'Change label',
    'Robert',
    'Old one',
    usdc.toLowerCase(),
  ])

  const fail = (input: Partial<typeof renaming>, refused?: string) =>
    firstError(signer.renameContact({ ...renaming, ...input }), refused)
  expect(await fail({ hmacProof: new Uint8Array(32) })).toMatchObject({
    _tag: 'ContactsCommandError',
    errorCode: '6982',
  })
  expect(await fail({}, 'Rename contact')).toMatchObject({ errorCode: '6a80' })
  expect(await fail({ newContactName: 'Zoë' })).toMatchObject({
    _tag: 'ContactsValidationError',
    message: expect.stringContaining('2 non-ASCII byte(s) at position(s) [2, 3]: 0xab, 0xc3.'),
  })
})

async function firstError(
  running: ReturnType<AddressBookSigner['renameContact']>,
  refused?: string,
) {
  let error: unknown
  running.observable.subscribe(state => {
    if (state.status === 'Error') error = state.error
  })
  await answer(running, refused).catch(() => {})
  return error
}
