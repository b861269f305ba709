import { ed25519 } from '@noble/curves/ed25519.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import { type DeviceApp, StatusError } from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { type ReadBody, readBody } from './read-transaction.ts'

const LEVELS = 5

const keyAt = (index: number) => ed25519Key(splitDerivationPath(`44'/3030'/0'/0'/${index}'`))
export const publicKeyAt = (index: number) => ed25519.getPublicKey(keyAt(index))

export const hederaApp: DeviceApp = {
  name: 'Hedera',
  version: '1.9.0',
  currencyId: 'hedera',
  open: ({ confirm }) =>
    answerCommands(0xe0, {
      2({ p1, data }) {
        if (p1 !== 1) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
        const reader = readBytes(data)
        if (reader.number(1) !== 0) throw new StatusError(StatusCodes.INCORRECT_DATA)
        const path = Array.from({ length: LEVELS }, () => reader.number(4))
        return ed25519.getPublicKey(ed25519Key(path))
      },
      async 4({ data }) {
        const reader = readBytes(data)
        const key = keyAt(reader.number(4, true))
        const bytes = reader.rest()
        await confirm('Sign transaction', describe(readBody(bytes)))
        return ed25519.sign(bytes, key)
      },
    }),
}

function describe(body: ReadBody): string[] {
  const { coins, tokens, stake, associate, call, highestFee, memo } = body
  const isPaid = ({ amount }: { amount: bigint }) => amount > 0n
  const paid = [
    ...coins.filter(isPaid).map(one => ({ ...one, amount: writeCoins('hedera', one.amount) })),
    ...tokens.flatMap(({ moves }) => moves).filter(isPaid),
  ]
  return [
    ...paid.map(({ account, amount }) => `Transfer ${amount} to ${account}`),
    ...tokens.map(({ token }) => `Token ${token}`),
    ...(stake ? [stake.nodeId < 0n ? 'Stop staking' : `Stake to node ${stake.nodeId}`] : []),
    ...(associate ? [`Associate ${associate.tokens.join(', ')}`] : []),
    ...(call ? [`Call ${call.contract}`, call.data] : []),
    `Fee at most ${writeCoins('hedera', highestFee)}`,
    ...(memo ? [`Memo ${memo}`] : []),
  ]
}
