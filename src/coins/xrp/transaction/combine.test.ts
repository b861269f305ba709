import { expect, test } from 'vitest'
import { decode, encode, multisign, Wallet } from 'xrpl'
import { combine, craftRawTransaction } from './combine.ts'

const context = { currencyId: 'ripple', config: async () => ({ node: '' }), logger: () => {} }
const signers = [1, 2, 3, 4, 5].map(byte => Wallet.fromEntropy(new Uint8Array(16).fill(byte)))
const [sender] = signers as [Wallet]
const payment = {
  TransactionType: 'Payment',
  Account: sender.address,
  Destination: 'rHsMGQEkVNJmpGWs8XUBoTBiAAbwxZN5v3',
  Amount: '5',
  Fee: '10',
  Sequence: 3,
  LastLedgerSequence: 30,
} as const

/** As the device answers it. */
function signatureIn(blob: string): string {
  return /"TxnSignature":"(\w+)"/.exec(JSON.stringify(decode(blob)))?.[1] ?? ''
}

test('a transaction made elsewhere is completed and signed', async () => {
  const unsigned = encode({ ...payment, Sequence: 0 })
  const { address, publicKey } = sender
  const crafted = await craftRawTransaction(context, unsigned, address, publicKey, 3n)
  expect(crafted.validUntilHeight).toBe(30)
  const expected = sender.sign(payment).tx_blob
  const signatures = [signatureIn(expected)]
  expect(combine(context, crafted.transaction, signatures, { pubkey: publicKey })).toBe(expected)

  const ofAnother = craftRawTransaction(context, unsigned, 'another', publicKey, 3n)
  await expect(ofAnother).rejects.toThrow('Sender address does not match')
})

test('the signers of one transaction stand in the order that the ledger wants', async () => {
  const parts = signers.map(signer => signer.sign(payment, true).tx_blob)
  let transaction = encode({ ...payment, SigningPubKey: '' })
  for (const [index, { address, publicKey }] of signers.entries()) {
    const crafted = await craftRawTransaction(context, transaction, address, publicKey, 0n)
    const signatures = [signatureIn(parts[index] ?? '')]
    transaction = combine(context, crafted.transaction, signatures, { pubkey: publicKey })
  }
  expect(transaction).toBe(multisign(parts))
})
