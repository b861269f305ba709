import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes, numberToBytesBE } from '@noble/curves/utils.js'
import { expect, it } from 'vitest'
import {
  type Command,
  type CommandBlock,
  decodeBlocks,
  encodeBlocks,
  hashCommandBlock,
} from './command-block.ts'
import { CommandStream } from './command-stream.ts'
import { type KeyPair, randomKeypair, sign } from './signatures.ts'
import { SoftwareDevice } from './software-device.ts'
import { StreamTree } from './stream-tree.ts'
import { CommandType, Permissions } from './wire-format.ts'

const PATH = "m/0'/16'/0'"
const { ADD_MEMBER, KEY_CREATOR, OWNER } = Permissions
const [device, alice, bob, carol, stranger] = Array.from({ length: 5 }, randomKeypair) as [
  KeyPair,
  KeyPair,
  KeyPair,
  KeyPair,
  KeyPair,
]
const by = (keyPair: KeyPair) => new SoftwareDevice(keyPair)

async function makeKeyRing() {
  const opened = await StreamTree.createNewTree(by(device))
  const first = await opened.share(PATH, by(device), alice.publicKey, 'Alice', OWNER)
  return first.share(PATH, by(alice), bob.publicKey, 'Bob', ADD_MEMBER)
}

it('gives each member the key of the stream', async () => {
  const tree = await makeKeyRing()
  const hexes = { 'm/': tree.getRoot(), [PATH]: tree.getChild(PATH) as CommandStream }
  const encoded = Object.entries(hexes).map(
    ([path, { blocks }]) => [path, encodeBlocks(blocks)] as const,
  )
  const read = StreamTree.deserialize(Object.fromEntries(encoded))
  const stream = await read.getChild(PATH)?.resolve()
  expect(stream?.getMembersData()).toEqual([
    { id: bytesToHex(alice.publicKey), name: 'Alice', permissions: OWNER },
    { id: bytesToHex(bob.publicKey), name: 'Bob', permissions: ADD_MEMBER },
  ])
  expect([stream?.isOwner(alice.publicKey), stream?.isOwner(bob.publicKey)]).toEqual([true, false])
  expect(stream?.isMemberAdder(bob.publicKey)).toBe(true)
  expect(stream?.isKeyCreator(bob.publicKey)).toBe(false)

  const path = [0x80000000, 0x80000010, 0x80000000]
  const key = await by(alice).readKey(read, path)
  expect(await by(bob).readKey(read, path)).toEqual(key)
  expect(await by(device).readKey(read, path)).toEqual(key)
  await expect(by(carol).readKey(read, path)).rejects.toThrow('does not have the key')

  const closed = await read.close(PATH, by(alice))
  expect((await closed.getChild(PATH)?.resolve())?.isClosed()).toBe(true)
  expect(read.getApplicationRootPath(16, 1)).toBe("m/0'/16'/1'")
  const next = await closed.share("m/0'/16'/1'", by(device), alice.publicKey, 'Alice', OWNER)
  expect(next.getApplicationRootPath(16)).toBe("m/0'/16'/1'")
  expect(await by(alice).readKey(next, [...path.slice(0, 2), 0x80000001])).not.toEqual(key)
  expect([
    await next.hasAnotherOpenApplication(16),
    await next.hasAnotherOpenApplication(5),
  ]).toEqual([false, true])
})

type Forgery = (
  blocks: [CommandBlock, CommandBlock],
  tree: StreamTree,
) => Promise<readonly CommandBlock[]> | readonly CommandBlock[]

/** A block that any program could write: its issuer's signature is right. */
function write(keyPair: KeyPair, after: CommandBlock, ...commands: Command[]): CommandBlock {
  const block = { ...after, parent: hashCommandBlock(after), issuer: keyPair.publicKey, commands }
  return signAgain(block, keyPair)
}

function signAgain(block: CommandBlock, keyPair: KeyPair): CommandBlock {
  return { ...block, signature: sign(hashCommandBlock(block), keyPair) }
}

const join = ({ publicKey }: KeyPair, permissions: number): Command => ({
  type: CommandType.AddMember,
  name: 'Carol',
  publicKey,
  permissions,
})
const giveKey = ({ publicKey }: KeyPair, [first]: readonly CommandBlock[]): Command => {
  const published = first?.commands.find(({ type }) => type === CommandType.PublishKey)
  return { ...published, recipient: publicKey } as Command
}
const end: Command = { type: CommandType.CloseStream }

const forgeries: [reason: string, Forgery][] = [
  [
    'not signed by its issuer', // a member with another name
    ([first, second]) => [
      first,
      { ...second, commands: second.commands.map(one => ({ ...one, name: 'Bobby' }) as Command) },
    ],
  ],
  ['does not follow', ([first, second]) => [first, write(alice, second, join(carol, 1))]], // missing
  ['has no beginning', ([first, second]) => [second, first]], // in another order
  ['does not follow', ([first, second]) => [first, second, second]], // repeated
  ['may not add members', ([one, two]) => [one, two, write(stranger, two, join(stranger, OWNER))]],
  [
    'more rights than he has',
    ([one, two]) => [one, two, write(bob, two, join(carol, KEY_CREATOR))],
  ],
  [
    'may not give it', // the key, by a member who may only add others
    ([one, two]) => [one, two, write(bob, two, join(carol, ADD_MEMBER), giveKey(carol, [one]))],
  ],
  ['who is no member', ([one, two]) => [one, two, write(alice, two, giveKey(carol, [one]))]],
  ['added twice', ([one, two]) => [one, two, write(alice, two, join(bob, OWNER))]],
  [
    'Only the device opens streams',
    ([first]) => [signAgain({ ...first, issuer: alice.publicKey }, alice)],
  ],
  [
    'belongs to another key ring',
    async () => {
      const other = await makeKeyRing()
      return other.getChild(PATH)?.blocks ?? []
    },
  ],
  ['Only an owner ends', ([one, two]) => [one, two, write(bob, two, end)]],
  [
    'follows the end',
    ([one, two]) => {
      const last = write(alice, two, end)
      return [one, two, last, write(alice, last, join(carol, OWNER))]
    },
  ],
  [
    'not signed by its issuer', // the other of the two signatures that ECDSA knows
    ([first, second]) => {
      const s = BigInt(`0x${bytesToHex(second.signature.slice(32))}`)
      const highS = numberToBytesBE(secp256k1.Point.Fn.ORDER - s, 32)
      return [
        first,
        { ...second, signature: Uint8Array.of(...second.signature.slice(0, 32), ...highS) },
      ]
    },
  ],
]

it.each(forgeries)('refuses a forged stream: %s', async (reason, forge) => {
  const tree = await makeKeyRing()
  const blocks = (tree.getChild(PATH)?.blocks ?? []) as [CommandBlock, CommandBlock]
  const forged = new CommandStream(await forge(blocks, tree), tree.getRoot().blocks[0])
  await expect(forged.resolve()).rejects.toMatchObject({
    name: 'InvalidTrustchain',
    message: expect.stringContaining(reason),
  })
})

it('reads no command that nobody writes, and nothing that is cut off', async () => {
  const tree = await makeKeyRing()
  const bytes = encodeBlocks(tree.getChild(PATH)?.blocks ?? [])
  expect(() => decodeBlocks(bytes.slice(0, -1))).toThrow('cut off')
  const edited = hexToBytes(bytesToHex(bytes).replace(/11(00..06)/, '14$1'))
  expect(() => decodeBlocks(edited)).toThrow('No command has the type 20')
  expect(() =>
    StreamTree.deserialize({ 'm/': encodeBlocks(tree.getRoot().blocks), 'm/5': bytes }),
  ).toThrow('in the place of another')
})
