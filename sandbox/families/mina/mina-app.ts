import { hexToBytes } from '@noble/hashes/utils.js'
import { createPlainApp } from '../../device/plain-app.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { addressAt, client, privateKeyAt } from './keys.ts'

/** By the key's bytes, which is all that the app's frame hands on. */
const addresses = new Map<string, string>()

const readRequest = (bytes: Uint8Array) => {
  const request = JSON.parse(new TextDecoder().decode(bytes)) as Record<string, string>
  const { txType = '', senderAddress: from = '', receiverAddress: to = '' } = request
  const { amount = '', fee = '', nonce = '', memo = '' } = request
  return { txType, data: { from, to, fee, nonce, memo }, amount }
}

export const minaApp = createPlainApp({
  name: 'Mina',
  version: '1.0.2',
  currencyId: 'mina',
  publicKeyAt(path) {
    const address = addressAt(path)
    const key = client.publicKeyToRaw(address)
    addresses.set(key, address)
    return hexToBytes(key)
  },
  addressOf: key => addresses.get(Buffer.from(key).toString('hex')) ?? '',
  review(bytes) {
    const { txType, data, amount } = readRequest(bytes)
    return [
      txType === 'payment' ? writeCoins('mina', amount) : 'Delegation',
      `To ${data.to}`,
      `Fee ${writeCoins('mina', data.fee)}`,
      ...(data.memo ? [`Memo ${data.memo}`] : []),
    ]
  },
  sign(path, bytes) {
    const { txType, data, amount } = readRequest(bytes)
    const { signature } =
      txType === 'payment'
        ? client.signPayment({ ...data, amount }, privateKeyAt(path))
        : client.signStakeDelegation(data, privateKeyAt(path))
    return writeSignature(signature)
  },
})

/** Two numbers with their highest byte first. */
function writeSignature({ field, scalar }: { field: string; scalar: string }): Uint8Array {
  const halves = [field, scalar].map(number => BigInt(number).toString(16).padStart(64, '0'))
  return hexToBytes(halves.join(''))
}
