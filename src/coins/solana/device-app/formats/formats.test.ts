import {
  AccountRole,
  type Address,
  address,
  appendTransactionMessageInstructions,
  type Blockhash,
  compileTransaction,
  createTransactionMessage,
  getAddressEncoder,
  getOffchainMessageV0Decoder,
  getOffchainMessageV1Decoder,
  getTransactionEncoder,
  type Instruction,
  pipe,
  type SignatureBytes,
  setTransactionMessageFeePayer,
  setTransactionMessageLifetimeUsingBlockhash,
} from '@solana/kit'
import { expect, test, vi } from 'vitest'
import { answerNode, context, parsedAccount } from '../../testing/answer-node.ts'
import { resolveLookups } from './lookup-tables.ts'
import { buildOffchainMessage } from './offchain-message.ts'
import { readMessage } from './read-message.ts'
import { detectMessage, wrapMessageAsTransaction } from './signing-input.ts'

const nameOf = (letter: string) => address(letter.repeat(43))
const [payer, friend, program, account, table] = ['A', 'B', 'C', 'D', 'E'].map(nameOf) as [
  ...[Address, Address, Address, Address, Address],
]
const lifetime = { blockhash: nameOf('F') as string as Blockhash, lastValidBlockHeight: 1n }
const instruction: Instruction = {
  programAddress: program,
  accounts: [
    { address: friend, role: AccountRole.READONLY_SIGNER },
    { address: account, role: AccountRole.WRITABLE },
  ],
  data: Uint8Array.of(7, 8, 9),
}
const looked = { lookupTableAddress: table, addressIndex: 5, address: nameOf('G') }

function compile(version: 'legacy' | 0 | 1) {
  const lookups = [
    { ...looked, role: AccountRole.READONLY },
    { ...looked, addressIndex: 200, address: nameOf('H'), role: AccountRole.WRITABLE },
  ] as const
  const accounts = [...(instruction.accounts ?? []), ...(version === 0 ? lookups : [])]
  return pipe(
    createTransactionMessage({ version: version as 0 }),
    message => setTransactionMessageFeePayer(payer, message),
    message => setTransactionMessageLifetimeUsingBlockhash(lifetime, message),
    message => appendTransactionMessageInstructions([{ ...instruction, accounts }], message),
    compileTransaction,
  )
}

test.each(['legacy', 0, 1] as const)('a message of version %s is found and read', version => {
  const transaction = compile(version)
  const signature = new Uint8Array(64).fill(9) as SignatureBytes
  const placeholder = new Uint8Array(64).fill(1) as SignatureBytes
  const encode = (signatures: Record<string, SignatureBytes | null>) =>
    new Uint8Array(getTransactionEncoder().encode({ ...transaction, signatures }))
  const messageBytes = new Uint8Array(transaction.messageBytes)
  const whole = encode({ [payer]: placeholder, [friend]: signature })

  expect(detectMessage(messageBytes)).toEqual({ messageBytes })
  expect(detectMessage(whole)).toEqual({ messageBytes, transaction: whole })
  const longer = Uint8Array.of(...whole, 0)
  expect(detectMessage(longer)).toEqual({ messageBytes: longer })
  // For the check of threats the others' signatures stay.
  expect(wrapMessageAsTransaction(detectMessage(whole))).toEqual(
    encode({ [payer]: null, [friend]: signature }),
  )
  expect(wrapMessageAsTransaction({ messageBytes })).toEqual(
    encode({ [payer]: null, [friend]: null }),
  )

  const place = (entryIndex: number, isWritable: boolean) => ({
    lookup: { altAddress: table, entryIndex },
    isSigner: false,
    isWritable,
  })
  expect(readMessage(messageBytes)).toEqual({
    usesLookupTables: version === 0,
    instructions: [
      {
        programId: program,
        accounts: [
          { address: friend, isSigner: true, isWritable: false },
          { address: account, isSigner: false, isWritable: true },
          ...(version === 0 ? [place(5, false), place(200, true)] : []),
        ],
        data: Uint8Array.of(7, 8, 9),
      },
    ],
  })
  for (let length = 0; length < messageBytes.length; length++) {
    expect(readMessage(messageBytes.slice(0, length))).toBeUndefined()
  }
})

test('what stands in lookup tables can be read from a node', async () => {
  const addresses = Array(200).fill(friend)
  addresses[5] = looked.address
  answerNode({ [table]: parsedAccount('address-lookup-table', 'lookupTable', { addresses }) })
  const message = readMessage(new Uint8Array(compile(0).messageBytes))
  const [{ accounts } = { accounts: [] }] = message
    ? (await resolveLookups(context, message)).instructions
    : []
  // The table has no entry 200.
  expect(accounts.map(({ address, lookup }) => address ?? lookup?.entryIndex)).toEqual([
    friend,
    account,
    looked.address,
    200,
  ])
  vi.unstubAllGlobals()
})

const keyOf = (owner: Address) => new Uint8Array(getAddressEncoder().encode(owner))
const utf8 = (text: string) => new TextEncoder().encode(text)

test('texts are packed as the chain’s own library reads them', () => {
  const signer = keyOf(payer)
  for (const [text, format] of [
    ['Hello', 0],
    ['Grüße 🦊', 1],
  ] as const) {
    const packed = buildOffchainMessage(utf8(text), { version: 0, signer })
    expect(getOffchainMessageV0Decoder().decode(packed)).toMatchObject({
      applicationDomain: '1'.repeat(32),
      content: { format, text },
      requiredSignatories: [{ address: payer }],
    })
  }
  const signers = [friend, payer, friend].map(keyOf)
  const packed = buildOffchainMessage(utf8('Hello'), { version: 1, signers })
  expect(getOffchainMessageV1Decoder().decode(packed)).toMatchObject({
    content: 'Hello',
    requiredSignatories: [{ address: payer }, { address: friend }],
  })
})

test('the older envelope holds less', () => {
  const pack = (text: string, version: 'legacy' | 0) =>
    buildOffchainMessage(utf8(text), version ? { version } : { version, signer: keyOf(payer) })
  // Domain and version, the format, the length with the lowest byte first, the text.
  expect([...pack('a\nb', 'legacy').slice(16)]).toEqual([0, 1, 3, 0, 97, 10, 98])
  expect(pack('a\nb', 0)[49]).toBe(0)
  pack('x'.repeat(1232), 'legacy')
  expect(() => pack('x'.repeat(1233), 'legacy')).toThrow('Message too long: 1233 bytes')
  pack('x'.repeat(15312), 0)
  expect(() => pack('x'.repeat(15313), 0)).toThrow('Message too long: 15313 bytes')
  const noText = () => buildOffchainMessage(Uint8Array.of(0xff), { version: 'legacy' })
  expect(noText).toThrow('Message is not valid printable ASCII or UTF-8')
})
