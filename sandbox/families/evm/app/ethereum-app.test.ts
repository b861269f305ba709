import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import {
  Interface,
  MaxUint256,
  parseEther,
  Transaction,
  verifyAuthorization,
  verifyMessage,
} from 'ethers'
import { expect, test } from 'vitest'
import { uint32 } from '../../../device/bytes.ts'
import { jsonService } from '../../../service.ts'
import { argument, container, describeCall } from '../descriptors.ts'
import { friend, metadata } from '../services/description-services.ts'
import { ask, bytesOf, openEthereumApp, owner, path, readSignature, withSize } from './test-link.ts'

const stranger = '0x00000000000000000000000000000000000A11cE'
const usdc = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'
const token = new Interface([
  'function transfer(address, uint256)',
  'function approve(address, uint256)',
])

type App = Awaited<ReturnType<typeof openEthereumApp>>

async function signTransaction({ stream }: App, fields: object): Promise<Transaction> {
  const transaction = Transaction.from({ to: stranger, gasLimit: 21_000, ...fields })
  const data = concatBytes(path, bytesOf(transaction.unsignedSerialized))
  const reply = await stream(0x04, data, [0x00, 0x80])
  const v = reply[0] ?? 0
  transaction.signature = readSignature(reply, transaction.type === 0 ? (v + 1) & 1 : v)
  return transaction
}

const authorisation = {
  address: stranger,
  chainId: 1n,
  nonce: 7n,
  signature: owner.signingKey.sign(`0x${'11'.repeat(32)}`),
}
test.each([1, 109, 110, 59144])(
  'every kind of transaction is signed on chain %d',
  async chainId => {
    const app = await openEthereumApp()
    app.device.configure({ blindSigning: true })
    const prices = { maxFeePerGas: 30n * 10n ** 9n, maxPriorityFeePerGas: 10n ** 9n }
    const accessList = [{ address: usdc, storageKeys: [`0x${'01'.repeat(32)}`] }]
    const transactions = [
      { type: 0, gasPrice: 10n ** 10n, value: parseEther('1.5') },
      { type: 0, gasPrice: 10n ** 10n, data: `0x${'ab'.repeat(1500)}`, nonce: 300 },
      { type: 0, gasPrice: 10n ** 10n, to: null, data: '0x6001' },
      { type: 1, gasPrice: 10n ** 10n, accessList },
      { type: 2, ...prices, accessList, data: `0x${'00'.repeat(200)}` },
      { type: 4, ...prices, authorizationList: [authorisation] },
    ]
    for (const fields of transactions)
      expect((await signTransaction(app, { chainId, ...fields })).from).toBe(owner.address)
  },
)

test('messages of every length and script are signed, and so are authorisations', async () => {
  const app = await openEthereumApp()
  for (const text of ['', 'Zahlung über 5 €', 'x'.repeat(230), 'long '.repeat(300)]) {
    const message = utf8ToBytes(text)
    const data = concatBytes(path, uint32(message.length), message)
    const signature = readSignature(await app.stream(0x08, data, [0x00, 0x80]))
    expect(verifyMessage(text, signature)).toBe(owner.address)
  }
  const block = `000101 0114 ${stranger.slice(2)} 0208 000000000000e708 0308 0000000000000009`
  const data = concatBytes(path, withSize(bytesOf(block.replaceAll(' ', ''))))
  const signature = readSignature(await app.stream(0x34, data, [0x01, 0x00]))
  const signed = { address: stranger, chainId: 59144, nonce: 9 }
  expect(verifyAuthorization(signed, signature)).toBe(owner.address)
})

/** What the service has on one function of a contract, on its way to the device. */
async function provideCall(app: App, described: ReturnType<typeof describeCall>): Promise<void> {
  const { data, signatures } = described.transaction_info.descriptor
  await app.provide(0x26, `${data}81ff40${signatures.prod}`)
  for (const { descriptor } of described.fields) await app.provide(0x28, descriptor)
}

function findCall(collection: string, contract: string, selector: string) {
  const query = { output: 'descriptors_calldata', chain_id: '1', contract_address: contract }
  const [record] = ask(collection, query) as { descriptors_calldata: never }[]
  return record?.descriptors_calldata[contract.toLowerCase()]?.[selector] as unknown as ReturnType<
    typeof describeCall
  >
}

test('what is described is shown in words, and the rest only when that is allowed', async () => {
  const app = await openEthereumApp()
  const to = usdc
  const fees = { type: 2, chainId: 1, maxFeePerGas: 10n ** 10n, gasLimit: 50_000 }
  const transfer = token.encodeFunctionData('transfer', [friend.address, 12_500_000n])
  await expect(signTransaction(app, { ...fees, to, data: transfer })).rejects.toMatchObject({
    statusCode: 0x6a80,
  })
  expect(app.shown).toEqual([])

  await app.loadCertificate(11)
  await app.loadCertificate(4)
  await app.provideToken(1, usdc)
  await provideCall(app, findCall('tokens', usdc, '0xa9059cbb'))
  const challenge = Buffer.from(await app.send(0x20)).toString('hex')
  const names = `http://names/v2/names/ethereum/1/reverse/${friend.address}?challenge=`
  const nameFor = async (word: string) => {
    const { signedDescriptor } = await (
      await jsonService('metadata', metadata).answer(new Request(names + word))
    ).json()
    return `${signedDescriptor.data}1540${signedDescriptor.signatures.prod}`
  }
  await app.provide(0x22, await nameFor(challenge))
  await signTransaction(app, { ...fees, to, data: transfer })
  expect(app.shown.splice(0)).toEqual([
    'Send',
    'Amount: 12.5 USDC',
    `To: friend.eth (${friend.address.toLowerCase()})`,
    'Max fees: 0.0005 ETH',
    'Network: Ethereum',
  ])
  await app.send(0x20)
  await expect(app.provide(0x22, await nameFor(challenge))).rejects.toMatchObject({
    statusCode: 0x6982,
  })

  // The app reads approvals of tokens that it knows by itself.
  const approval = token.encodeFunctionData('approve', [stranger, MaxUint256])
  await signTransaction(app, { ...fees, to, data: approval, value: 1n })
  expect(app.shown.splice(0, 4)).toEqual([
    'Approve',
    `Spender: ${stranger.toLowerCase()}`,
    'Allowance: Unlimited USDC',
    'Pays as well: 0.000000000000000001 ETH',
  ])
})

test('a call inside a call is shown too, and a field that was changed is not believed', async () => {
  const app = await openEthereumApp()
  app.device.configure({ blindSigning: true })
  await app.loadCertificate(11)
  await app.provideToken(1, usdc)
  const vault = new Interface(['function run(address to, uint256 value, bytes data, string note)'])
  const selector = vault.getFunction('run')?.selector ?? ''
  const place = { chainId: 1, contract: stranger.toLowerCase(), selector }
  const outer = describeCall(place, {
    intent: 'Run',
    fields: [
      {
        label: 'Call',
        param: {
          type: 'CALLDATA',
          value: argument('BYTES', 2, true),
          callee: argument('ADDRESS', 0),
        },
      },
      { label: 'Note', param: { type: 'RAW', value: argument('STRING', 3, true) } },
      { label: 'Paid', param: { type: 'AMOUNT', value: container('VALUE') } },
    ],
  })
  const inner = token.encodeFunctionData('transfer', [stranger, 1n])
  const fields = {
    type: 2,
    chainId: 1,
    value: 5n * 10n ** 17n,
    data: vault.encodeFunctionData('run', [usdc, 0, inner, 'for the ünion']),
  }
  // The device may also get the transaction first, and its description then.
  const stored = Transaction.from({ to: stranger, gasLimit: 21_000, ...fields })
  const data = concatBytes(path, bytesOf(stored.unsignedSerialized))
  expect(await app.stream(0x04, data, [0x00, 0x80], 1)).toHaveLength(0)
  await provideCall(app, outer)
  stored.signature = readSignature(await app.send(0x04, new Uint8Array(), 0, 2))
  expect(stored.from).toBe(owner.address)
  expect(app.shown.splice(0).slice(0, 6)).toEqual([
    'Run',
    'Call:',
    'Send',
    'Amount: 0.000001 USDC',
    `To: ${stranger.toLowerCase()}`,
    'Note: for the ünion',
  ])

  const [first, ...others] = outer.fields
  const changed = Buffer.from(JSON.stringify({ label: 'x', param: first?.param })).toString('hex')
  const fieldsOf = [{ ...first, descriptor: changed }, ...others] as typeof outer.fields
  await provideCall(app, { ...outer, fields: fieldsOf })
  await signTransaction(app, fields)
  expect(app.shown[0]).toMatch(/^Hash: 0x/)
})
