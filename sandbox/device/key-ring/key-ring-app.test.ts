import { hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { beforeEach, expect, it } from 'vitest'
import { ApduDevice } from '#packages/wallet-sync/key-ring-protocol/apdu-device.ts'
import { CommandStream } from '#packages/wallet-sync/key-ring-protocol/command-stream.ts'
import { randomKeypair } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { SoftwareDevice } from '#packages/wallet-sync/key-ring-protocol/software-device.ts'
import { StreamTree } from '#packages/wallet-sync/key-ring-protocol/stream-tree.ts'
import { FieldType, Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { type OpenedApp, openApp } from '../opened-app.ts'
import { writeField, writeLoginChallenge } from './blocks.ts'
import { keyRingApp } from './key-ring-app.ts'

const PATH = "m/0'/16'/0'"
const { publicKey: member } = randomKeypair()
const badState = { statusCode: 0xb007 }
let app: OpenedApp
let signer: ApduDevice

beforeEach(async () => {
  app = await openApp([keyRingApp], keyRingApp.name)
  signer = new ApduDevice(app.transport)
})

it('shows whom it adds, and gives the key to nobody else', async () => {
  const tree = await StreamTree.createNewTree(signer, {})
  await tree.share(PATH, signer, member, 'My laptop', Permissions.OWNER)
  expect(app.shown.slice(-3)).toEqual([
    'My laptop',
    'It will read and change what you sync.',
    'It may add and remove others.',
  ])

  const open = () => new CommandStream([], tree.getRoot().blocks[0]).edit().derive(PATH)
  const { publicKey: thief } = randomKeypair()
  const stolen = open().addMember('My laptop', member, Permissions.OWNER, false).publishKey(thief)
  await expect(stolen.issue(signer, tree)).rejects.toMatchObject(badState)
  await expect(open().issue(signer, tree)).rejects.toMatchObject(badState)

  app.device.configure({ answers: { answer: 'refuse', after: 0 } })
  const refused = tree.share(PATH, signer, member, 'My laptop', Permissions.OWNER)
  await expect(refused).rejects.toMatchObject({ statusCode: 0x5501 })
})

it('opens only key rings of its own', async () => {
  const foreign = await StreamTree.createNewTree(new SoftwareDevice(randomKeypair()), {})
  const entry = foreign.share(PATH, signer, member, 'My laptop', Permissions.OWNER)
  await expect(entry).rejects.toMatchObject(badState)
  expect(app.shown).toEqual([])
})

it('signs as a login only what is one', async () => {
  const challenge = writeLoginChallenge({ host: 'sync.test', nonce: new Uint8Array(32) })
  await signer.getSeedId(challenge)
  expect(app.shown).toEqual(['At sync.test'])
  for (const data of [
    Uint8Array.of(...challenge, 0),
    writeLoginChallenge({ host: 'sync.test', nonce: new Uint8Array(31) }),
    writeField(FieldType.text, utf8ToBytes('sync.test')),
    hexToBytes('01000101'),
  ]) {
    await expect(signer.getSeedId(data)).rejects.toThrow()
  }
  expect(app.shown).toHaveLength(1)
})
