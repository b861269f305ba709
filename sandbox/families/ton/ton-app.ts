import { ed25519 } from '@noble/curves/ed25519.js'
import { Cell, loadMessageRelaxed } from '@ton/core'
import { WalletContractV4 } from '@ton/ton/dist/wallets/v4/WalletContractV4.js'
import { createPlainApp } from '../../device/plain-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { readJettonTransfer } from './jettons.ts'

export const tonApp = createPlainApp({
  name: 'TON',
  version: '2.1.0',
  currencyId: 'ton',
  publicKeyAt,
  addressOf,
  review(order) {
    const { info, body } = loadMessageRelaxed(readCell(order).refs[0]?.beginParse() ?? missing())
    if (info.type !== 'internal') throw new Error('not a payment')
    const transfer = readJettonTransfer(body)
    const lines = [
      writeCoins('ton', info.value.coins),
      info.dest.toString({ bounceable: info.bounce }),
    ]
    return transfer
      ? [
          ...lines,
          `${transfer.amount} jettons`,
          transfer.destination.toString({ bounceable: false }),
        ]
      : lines
  },
  sign: (path, order) => ed25519.sign(readCell(order).hash(), ed25519Key(path)),
})

export function publicKeyAt(path: number[]): Uint8Array {
  return ed25519.getPublicKey(ed25519Key(path))
}

export function addressOf(publicKey: Uint8Array): string {
  const wallet = WalletContractV4.create({ workchain: 0, publicKey: Buffer.from(publicKey) })
  return wallet.address.toString({ bounceable: false })
}

const readCell = (bytes: Uint8Array): Cell => Cell.fromBoc(Buffer.from(bytes))[0] ?? missing()

function missing(): never {
  throw new Error('nothing to sign')
}
