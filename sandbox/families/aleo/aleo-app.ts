import { utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import { type AppContext, type DeviceApp, StatusError } from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { loadLibrary, readMessage, signMessage } from './library.ts'

/** The library takes its keys from whoever uses them: each use needs a new one. */
async function keyAt(path: number[]) {
  const { PrivateKey } = await loadLibrary()
  return PrivateKey.from_seed_unchecked(ed25519Key(path))
}

const NESTED = 1

const addressAt = async (path: number[]) => (await keyAt(path)).to_address().to_string()

export const aleoApp: DeviceApp = {
  name: 'Aleo',
  version: '1.1.0',
  currencyId: 'aleo',
  addressAt,
  open({ confirm, version }: AppContext) {
    /** Fees are signed with the key of the payment before them. */
    let signer: number[] = []
    const answer = async (received: Uint8Array, kind: number) => {
      const reader = readBytes(received)
      if (kind === 0) signer = reader.path()
      const message = readMessage(reader.take(reader.number(2)))
      const own = await addressAt(signer)
      if (message.signer !== own) throw new StatusError(StatusCodes.INCORRECT_DATA)
      // The user has agreed to the one that makes this call.
      if (kind !== NESTED) {
        await confirm('Sign transaction', [message.program, message.function, ...message.inputs])
      }
      return signMessage(await keyAt(signer), message)
    }
    const isWhole = (received: Uint8Array, kind: number) => {
      const reader = readBytes(received)
      if (kind === 0) reader.path()
      return reader.number(2) <= reader.rest().length
    }
    return answerCommands(0xe0, {
      3: () => Uint8Array.from(version.split('.').map(Number)),
      async 5({ p1, data }) {
        const address = await addressAt(readBytes(data).path())
        if (p1 === 1) await confirm('Verify address', [address])
        return withLength(address)
      },
      6: joinParts(
        (received, { p1 }) => (isWhole(received, p1) ? answer(received, p1) : undefined),
        ({ p2 }) => p2 === 0,
      ),
      async 7({ data }) {
        const key = await keyAt(readBytes(data).path())
        await confirm('Share view key', ['Whoever has it sees your private balance'])
        return withLength(utf8ToBytes(key.to_view_key().to_string()))
      },
      /** Made up: a new one each time, which nobody reads. */
      8: () => withLength(crypto.getRandomValues(new Uint8Array(32))),
    })
  },
}
