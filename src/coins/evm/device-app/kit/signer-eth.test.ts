import {
  Interface,
  Transaction,
  type TransactionLike,
  verifyAuthorization,
  verifyMessage,
  verifyTypedData,
} from 'ethers'
import { firstValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import {
  type AskService,
  askService,
  readSigningServicesConfig,
  type ServiceRequest,
} from '#clear-signing/core/signing-services.ts'
import { createEthereumContextModule } from '#clear-signing/ethereum.ts'
import { readHex } from '#core/encoding/hex.ts'
import { setEnv } from '#core/env/env.ts'
import { closeAppCommand } from '#device/commands/os-commands.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import {
  type CallDescription,
  type CallValue,
  describeCall,
  encodeRecord,
  tokenCalls,
} from '#sandbox/families/evm/descriptors.ts'
import { describeMessage, permitTypes } from '#sandbox/families/evm/typed-descriptors.ts'
import { signData } from '#sandbox/services/signed-data.ts'
import { createSignerEth, type SignerEth } from './signer-eth.ts'

const path = "44'/60'/0'/0/0"
// The first account of the phrase that the BIP-39 vectors begin with.
const owner = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const usdc = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'
const friend = '0x000000000000000000000000000000000000dEaD'
const stranger = '0x00000000000000000000000000000000000A11cE'

let bench: SandboxWithKit
let session: KitSession
let signer: SignerEth
beforeAll(async () => {
  bench = await startSandboxWithKit()
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  session = { dmk: bench.kit, sessionId: await bench.kit.connect(device) }
  signer = createSignerEth(session)
})
afterAll(() => bench.stop())

/** The answer, and all that the device showed on the way; its user agrees to everything. */
async function agree<Output>(running: Parameters<typeof actionOutput<Output>>[0]) {
  const shown: string[] = []
  const approval = setInterval(() => {
    const { question } = bench.device.screen()
    if (!question) return
    if (question.title !== 'Open Ethereum') shown.push(question.title, ...(question.lines ?? []))
    bench.device.approve()
  }, 5)
  const output = await actionOutput(running).finally(() => clearInterval(approval))
  return { output, shown }
}

/** The services know what they are given here, besides all that the sandbox has. */
function signerWith(answer: (request: ServiceRequest) => unknown) {
  const ask: AskService = async request => answer(request) ?? askService(request)
  return createSignerEth(session, createEthereumContextModule(readSigningServicesConfig(), ask))
}

/** A service that describes one kind of call to one contract. */
function describeFor(contract: string, selector: string, description: CallDescription) {
  const place = { chainId: 1, contract, selector }
  const byCall = { [contract]: { [selector]: describeCall(place, description) } }
  return ({ params }: ServiceRequest) =>
    params?.output === 'descriptors_calldata' && params.contracts === contract
      ? [{ descriptors_calldata: byCall }]
      : undefined
}

async function signTransaction(fields: TransactionLike, chosen = signer, domain?: string) {
  const transaction = Transaction.from({ nonce: 7, gasLimit: 90_000, ...fields })
  const bytes = readHex(transaction.unsignedSerialized) ?? new Uint8Array()
  const { output, shown } = await agree(chosen.signTransaction(path, bytes, { domain }))
  transaction.signature = output
  return { from: Transaction.from(transaction.serialized).from, shown }
}

const erc20 = new Interface([
  'function approve(address spender, uint256 amount)',
  'function transfer(address to, uint256 amount)',
])

test('ethers finds the signer of transactions on chains of every size', async () => {
  bench.device.configure({ blindSigning: true })
  const prices = [
    { type: 0, gasPrice: 20n },
    { type: 2, maxFeePerGas: 20n, maxPriorityFeePerGas: 2n },
  ]
  for (const chainId of [1, 109, 110, 59144])
    for (const price of prices)
      for (const value of [1n, 2n, 3n, 4n]) {
        // The last one takes several parts.
        const data = value === 4n ? `0x${'ab'.repeat(700)}` : '0x'
        const { from } = await signTransaction({ chainId, ...price, to: stranger, value, data })
        expect(from, `${chainId} ${price.type} ${value}`).toBe(owner)
      }
  await expect(signTransaction({ chainId: 0, type: 0, gasPrice: 1n, to: friend })).rejects.toThrow(
    'Pre-EIP-155 transactions are not supported',
  )
})

test('what a descriptor tells of a call is shown in words, and the rest is signed blind', async () => {
  bench.device.configure({ blindSigning: false })
  const call = { chainId: 1, type: 2, maxFeePerGas: 20n, to: usdc }
  const approve = erc20.encodeFunctionData('approve', [friend, 2_500_000n])
  const approval = await signTransaction({ ...call, data: approve })
  expect(approval.from).toBe(owner)
  expect(approval.shown).toEqual([
    'Sign transaction',
    'Approve',
    `Spender: friend.eth (${friend.toLowerCase()})`,
    'Allowance: 2.5 USDC',
    expect.stringMatching(/^Max fees: /),
    'Network: Ethereum',
  ])
  const payment = await signTransaction({ chainId: 8453, type: 2, maxFeePerGas: 20n, to: friend })
  expect(payment.shown).toContain(`To: friend.eth (${friend.toLowerCase()})`)
  expect(payment.shown).toContain('Network: Base')

  const unknown = { ...call, to: stranger, data: approve }
  await expect(signTransaction(unknown)).rejects.toThrow('6a80')
  bench.device.configure({ blindSigning: true })
  expect(await signTransaction(unknown)).toMatchObject({
    from: owner,
    shown: expect.arrayContaining(['Blind signing']),
  })
})

test('the device shows the name that was typed, also when the address has chosen none', async () => {
  bench.device.configure({ blindSigning: false })
  const informed = signerWith(({ path }) =>
    path.includes('reverse') ? Promise.reject(new Error('nobody')) : undefined,
  )
  // On a chain that no other test pays on: the device keeps the names that it was told.
  const fields = { chainId: 10, type: 2, maxFeePerGas: 20n, to: friend }
  expect((await signTransaction(fields, informed)).shown).toContain(`To: ${friend.toLowerCase()}`)
  const named = await signTransaction(fields, informed, 'friend.eth')
  expect(named.shown).toContain(`To: friend.eth (${friend.toLowerCase()})`)
})

const approveDescribed: CallDescription = tokenCalls['0x095ea7b3'] ?? { intent: '', fields: [] }

test.each([
  ['is for another chain', { chainId: 56 }, '', ''],
  ['was changed', {}, '"data":"', '20'],
  ['leads to arguments that the call lacks', {}, '"offset":', '7'],
  ['is longer than the device can take', {}, '"descriptor":"', 'ab'.repeat(70_000)],
])('a token approval stays in words when its descriptor %s', async (_how, place, start, more) => {
  bench.device.configure({ blindSigning: false })
  const selector = '0x095ea7b3'
  const contract = usdc.toLowerCase()
  const record = describeCall({ chainId: 1, contract, selector, ...place }, approveDescribed)
  const text = JSON.stringify(record).replaceAll(start, start + more)
  const byCall = { [contract]: { [selector]: JSON.parse(text) } }
  const informed = signerWith(({ params }) =>
    params?.output === 'descriptors_calldata' ? [{ descriptors_calldata: byCall }] : undefined,
  )
  const data = erc20.encodeFunctionData('approve', [friend, 2_500_000n])
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: usdc, data }
  const { from, shown } = await signTransaction(fields, informed)
  expect(from).toBe(owner)
  expect(shown.slice(1, 4)).toEqual([
    'Approve',
    `Spender: friend.eth (${friend.toLowerCase()})`,
    'Allowance: 2.5 USDC',
  ])
})

test('a description that the device cannot check is no refusal of the user', async () => {
  bench.device.configure({ blindSigning: false })
  // A fresh start forgets the certificates that came before.
  await session.dmk.sendCommand({ sessionId: session.sessionId, command: closeAppCommand })
  const informed = signerWith(({ path }) =>
    path[0] === 'certificates' ? Promise.reject(new Error('none')) : undefined,
  )
  const data = erc20.encodeFunctionData('approve', [friend, 2_500_000n])
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: usdc, data }
  const { from, shown } = await signTransaction(fields, informed)
  expect(from).toBe(owner)
  expect(shown).toEqual(expect.arrayContaining(['Approve', 'Allowance: 2.5 USDC']))
})

test('whoever signs does not wait for each question to a service that hangs', async () => {
  bench.device.configure({ blindSigning: true })
  const asked: string[] = []
  const silent = signerWith(({ path }) => {
    asked.push(path.join('/'))
    return Promise.reject(new DOMException('', 'TimeoutError'))
  })
  const data = erc20.encodeFunctionData('approve', [friend, 1n])
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: usdc, data }
  expect((await signTransaction(fields, silent)).from).toBe(owner)
  // Each list and name that was asked for at once, and none of those that come after them.
  const atOnce = asked.length
  expect((await signTransaction(fields, silent)).from).toBe(owner)
  expect(asked).toHaveLength(atOnce)
  expect(asked.filter(path => path === 'tokens')).toHaveLength(1)
})

test('the device warns of what a service found, also where nothing describes the message', async () => {
  bench.device.configure({ blindSigning: true })
  setEnv('TRANSACTION_CHECK_URL', 'http://checks.test')
  const { data, signatures } = signData(encodeRecord({ verdict: 'This is a trap' }))
  const informed = signerWith(({ url }) =>
    url === 'http://checks.test'
      ? { public_key_id: 'any', descriptor: `${data}1540${signatures.prod}` }
      : undefined,
  )
  const types = { Gift: [{ name: 'to', type: 'address' }] }
  const message = { types, primaryType: 'Gift', domain, message: { to: friend } }
  const typed = await agree(informed.signTypedData(path, message))
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: stranger, data: '0x12345678' }
  const call = await signTransaction(fields, informed)
  setEnv('TRANSACTION_CHECK_URL', '')
  expect(typed.shown.slice(0, 3)).toEqual([
    'Check transactions for threats',
    'Blind signing',
    'This is a trap',
  ])
  expect(call.shown.slice(0, 2)).toEqual(['Blind signing', 'This is a trap'])
})

test('messages are signed as UTF-8, and accounts delegate to the contract that is shown', async () => {
  for (const message of ['', 'Grüße, 世界 🦊', 'long '.repeat(200)]) {
    const { output, shown } = await agree(signer.signMessage(path, message))
    expect(verifyMessage(message, output)).toBe(owner)
    expect(shown).toEqual(['Sign message', message])
  }
  for (const nonce of [0, 1, 300]) {
    const authorization = { chainId: 59144, address: stranger, nonce }
    const { output } = await agree(signer.signDelegationAuthorization(path, authorization))
    const signature = { ...output, yParity: output.v as 0 | 1, v: undefined }
    expect(verifyAuthorization(authorization, signature)).toBe(owner)
  }
  const cut = { chainId: 1, address: stranger.slice(0, -2), nonce: 0 }
  await expect(agree(signer.signDelegationAuthorization(path, cut))).rejects.toThrow('is invalid')
})

test('beside an address the device names its network', async () => {
  const options = { checkOnDevice: true, returnChainCode: true, chainId: 8453 }
  const { output, shown } = await agree(signer.getAddress(path, options))
  expect(output).toMatchObject({
    address: owner,
    chainCode: expect.stringMatching(/^[0-9a-f]{64}$/),
  })
  expect(shown).toEqual(['Verify address', owner, 'Base'])
})

const domain = { name: 'USD Coin', version: '2', chainId: 1, verifyingContract: usdc }
const { EIP712Domain: _, ...ownPermitTypes } = permitTypes

test('an allowance is signed in words', async () => {
  bench.device.configure({ blindSigning: false })
  const message = { owner, spender: friend, value: '2500000', nonce: 0, deadline: 1_900_000_000 }
  const permit = { types: permitTypes, primaryType: 'Permit', domain, message }
  // The device still knows the token when the service does not answer the second time.
  const withoutTokens = signerWith(({ path }) =>
    path[0] === 'tokens' ? Promise.reject(new Error('none')) : undefined,
  )
  for (const chosen of [signer, withoutTokens]) {
    const { output, shown } = await agree(chosen.signTypedData(path, permit))
    expect(verifyTypedData(domain, ownPermitTypes as never, message, output)).toBe(owner)
    expect(shown).toEqual([
      'Sign message',
      'Token allowance',
      `Spender: friend.eth (${friend.toLowerCase()})`,
      'Allowance: 2.5 USDC',
      'Valid until: 2030-03-17 17:46:40 UTC',
    ])
  }
})

const orderTypes = {
  Order: [
    { name: 'items', type: 'Item[]' },
    { name: 'gifts', type: 'Item[]' },
    { name: 'grid', type: 'int16[2][]' },
    { name: 'maker', type: 'Person' },
    { name: 'salt', type: 'bytes32' },
    { name: 'extra', type: 'bytes' },
    { name: 'open', type: 'bool' },
  ],
  Item: [
    { name: 'token', type: 'address' },
    { name: 'amount', type: 'uint256' },
  ],
  Person: [{ name: 'name', type: 'string' }],
}
const order = {
  items: [
    { token: usdc, amount: '1000000' },
    { token: usdc, amount: '2000000' },
  ],
  gifts: [],
  grid: [
    [-1, 300],
    [0, -32768],
  ],
  maker: { name: 'Zoë' },
  salt: `0x${'5a'.repeat(32)}`,
  extra: `0x${'e1'.repeat(600)}`,
  open: true,
}

test.each([
  ['field by field', 'described'],
  ['by its hashes when nothing describes it', 'unknown'],
  ['by its hashes when the device refuses its description', 'forged'],
  ['by its hashes when its description cannot be sent', 'endless'],
] as const)('a message with structs and lists is signed %s', async (_how, way) => {
  bench.device.configure({ blindSigning: way !== 'described' })
  const description = describeMessage({ chainId: 1, contract: usdc, types: orderTypes }, 'Order', [
    { format: 'token', path: 'items.[].token', label: '', tokenIndex: 0 },
    { format: 'amount', path: 'items.[].amount', label: 'Sell', tokenIndex: 0 },
    { format: 'raw', path: 'gifts.[].amount', label: 'Gift' },
    { format: 'raw', path: 'grid.[].[]', label: 'Cell' },
    { format: 'raw', path: 'maker.name', label: 'Maker' },
  ])
  const changed = JSON.parse(JSON.stringify(description).replace('Maker', 'Taker'))
  const endless = JSON.parse(JSON.stringify(description).replace('Maker', 'long '.repeat(60)))
  const ways = { described: [description], unknown: [], forged: [changed], endless: [endless] }
  const records = ways[way]
  const informed = signerWith(({ params }) =>
    params?.output === 'eip712_signatures' ? records : undefined,
  )
  const message = { types: orderTypes, primaryType: 'Order', domain, message: order }
  const { output, shown } = await agree(informed.signTypedData(path, message))
  expect(verifyTypedData(domain, orderTypes, order, output)).toBe(owner)
  expect(shown.slice(1, -1)).toEqual(
    way === 'described'
      ? ['Order', 'Sell: 1 USDC', 'Sell: 2 USDC', ...[-1, 300, 0, -32768].map(it => `Cell: ${it}`)]
      : [expect.stringMatching(/^Domain hash: /)],
  )
})

test('a call inside a message is shown in words, as owners of shared accounts sign them', async () => {
  bench.device.configure({ blindSigning: false })
  const types = {
    SharedTransaction: [
      { name: 'to', type: 'address' },
      { name: 'value', type: 'uint256' },
      { name: 'data', type: 'bytes' },
      { name: 'nonce', type: 'uint256' },
    ],
  }
  const place = { chainId: 1, contract: stranger, types }
  const [callee, amount, value] = ['calldata-callee', 'calldata-amount', 'calldata-value'] as const
  const description = describeMessage(place, 'Shared account', [
    { format: callee, path: 'to', label: 'To', calldataIndex: 0 },
    { format: amount, path: 'value', label: 'Value', calldataIndex: 0 },
    { format: value, path: 'data', label: 'Call', calldataIndex: 0 },
    { format: 'raw', path: 'nonce', label: 'Number' },
  ])
  const informed = signerWith(({ params }) =>
    params?.output === 'eip712_signatures' ? [description] : undefined,
  )
  const own = { chainId: 1, verifyingContract: stranger }
  const sign = async (data: string) => {
    const message = { to: usdc, value: '0', data, nonce: 8 }
    const request = { types, primaryType: 'SharedTransaction', domain: own, message }
    const { output, shown } = await agree(informed.signTypedData(path, request))
    expect(verifyTypedData(own, types, message, output)).toBe(owner)
    return shown
  }
  expect(await sign(erc20.encodeFunctionData('approve', [friend, 2_500_000n]))).toEqual([
    'Sign message',
    'Shared account',
    'Approve',
    `Spender: friend.eth (${friend.toLowerCase()})`,
    'Allowance: 2.5 USDC',
    'Number: 8',
  ])
  await expect(sign('0x12345678')).rejects.toThrow('6a80')
  bench.device.configure({ blindSigning: true })
  expect(await sign('0x12345678')).toContain('Blind signing')
})

test('the calls inside a batch are shown in words, too', async () => {
  const batch = new Interface(['function batch(address[] targets, bytes[] calls)'])
  const item = { type: 'ARRAY', weight: 1 } as const
  type Elements = Extract<
    Extract<CallValue, { type: 'path' }>['binary_path'],
    { type: 'DATA' }
  >['elements']
  const listed = (offset: number, leaf: Elements): CallValue => ({
    type_family: 'BYTES',
    type: 'path',
    binary_path: {
      type: 'DATA',
      elements: [{ type: 'TUPLE', offset }, { type: 'REF' }, item, ...leaf],
    },
  })
  const param = {
    type: 'CALLDATA',
    value: listed(1, [{ type: 'REF' }, { type: 'LEAF', leaf_type: 'DYNAMIC_LEAF' }]),
    callee: listed(0, [{ type: 'LEAF', leaf_type: 'STATIC_LEAF' }]),
  } as const
  const selector = batch.getFunction('batch')?.selector ?? ''
  const description: CallDescription = { intent: 'Batch', fields: [{ label: 'Call', param }] }
  const informed = signerWith(describeFor(stranger.toLowerCase(), selector, description))
  const calls = [
    erc20.encodeFunctionData('approve', [friend, 1_000_000n]),
    erc20.encodeFunctionData('transfer', [friend, 3_000_000n]),
  ]
  const data = batch.encodeFunctionData('batch', [[usdc, usdc], calls])
  bench.device.configure({ blindSigning: false })
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: stranger, data }
  const { from, shown } = await signTransaction(fields, informed)
  expect(from).toBe(owner)
  const named = `friend.eth (${friend.toLowerCase()})`
  expect(shown.slice(1, 10)).toEqual([
    'Batch',
    'Call:',
    'Approve',
    `Spender: ${named}`,
    'Allowance: 1 USDC',
    'Call:',
    'Send',
    'Amount: 3 USDC',
    `To: ${named}`,
  ])
})

test('a call through a proxy is described by the contract that does the work', async () => {
  const contract = `0x${'c0'.repeat(20)}`
  const description = { intent: 'Ping', fields: [] }
  const answerCall = describeFor(contract, '0x12345678', description)
  const informed = signerWith(request => {
    if (!request.path.includes('proxy')) return answerCall(request)
    const { challenge } = request.data as { challenge: string }
    const info = { chainId: 1, proxy: stranger.toLowerCase(), implementation: contract, challenge }
    const { data, signatures } = signData(encodeRecord(info))
    return { addresses: [contract], signedDescriptor: `${data}1540${signatures.prod}` }
  })
  bench.device.configure({ blindSigning: false })
  const fields = { chainId: 1, type: 2, maxFeePerGas: 20n, to: stranger, data: '0x12345678' }
  const { from, shown } = await signTransaction(fields, informed)
  expect(from).toBe(owner)
  expect(shown[1]).toBe('Ping')
})
