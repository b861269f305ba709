import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { firstValueFrom } from 'rxjs'
import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { DmkTransportAdapter } from '#device/older-transport/kit-adapter.ts'
import { addressAt } from '#sandbox/families/stacks/stacks-app.ts'
import { toStacksAddress } from './address.ts'
import { stacksMessageToBytes, stacksSigner } from './signer.ts'
import { buildCoinTransfer } from './transaction/encode-transaction.ts'

test('a message is signed, unless it is a transaction', async () => {
  const bench = await startSandboxWithKit()
  bench.device.configure({ apps: ['Stacks'], answers: { answer: 'approve', after: 0 } })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  const transport = new DmkTransportAdapter(bench.kit, await bench.kit.connect(device))
  await bench.device.openApp?.('Stacks')
  const account = makeTestAccount(addressAt(0), { freshAddressPath: "44'/5757'/0'/0/0" })
  const sign = (message: string) =>
    stacksSigner.messageSigner?.signMessage(transport, account, { message })

  const { rsv, signature } = (await sign('Grüß Gott')) ?? {}
  const key = secp256k1.Signature.fromBytes(hexToBytes(`${rsv?.r}${rsv?.s}`), 'compact')
    .addRecoveryBit(rsv?.v ?? 0)
    .recoverPublicKey(sha256(utf8ToBytes('Grüß Gott')))
  expect(toStacksAddress(bytesToHex(key.toBytes()))).toBe(addressAt(0))
  expect(signature).toMatch(/^0x[0-9a-f]{130}$/)

  const publicKey = bytesToHex(key.toBytes())
  const terms = { publicKey, fee: 300n, nonce: 0n }
  const payment = await buildCoinTransfer({ recipient: addressAt(1), amount: 1n }, terms)
  await expect(sign(payment.serialize())).rejects.toMatchObject({
    name: 'StacksMessageIsTransaction',
  })
  await bench.stop()
})

test.each([
  ['0x0102', '0102'],
  ['abc', '616263'],
  ['word', 'c28add'],
])('the message "%s" stands for these bytes', (message, hex) => {
  expect(bytesToHex(stacksMessageToBytes(message))).toBe(hex)
})
