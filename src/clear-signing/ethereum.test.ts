import { Interface } from 'ethers'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { fetchCertificate } from './certificates/load-certificate.ts'
import type { ClearSignContext } from './core/clear-sign-context.ts'
import type { ContextInput } from './core/context-input.ts'
import { appendSignatureToPayload } from './core/signed-payload.ts'
import { askService, readSigningServicesConfig } from './core/signing-services.ts'
import { getSchemaHash, type TypedMessage } from './core/typed-message.ts'
import { createEthereumContextModule } from './ethereum.ts'
import { getDomainNamePayload } from './names/trusted-names.ts'

type Query = Record<string, string>
type Answer = (query: Query, body: string) => unknown

/** Answers by service and path; whatever is missing is refused. */
let services: Record<string, Answer> = {}
let asked: string[] = []

const server = setupServer(
  http.all('*', async ({ request }) => {
    const url = new URL(request.url)
    const place = url.host.split('.')[0] + url.pathname
    asked.push(place)
    const answer = services[place]?.(Object.fromEntries(url.searchParams), await request.text())
    if (answer instanceof Response) return answer
    return answer === undefined
      ? new HttpResponse(null, { status: 404 })
      : HttpResponse.json((await answer) as object)
  }),
)

beforeAll(() => {
  setEnv('CAL_SERVICE_URL', 'https://cal.test')
  setEnv('NFT_METADATA_SERVICE', 'https://names.test')
  server.listen()
})
afterAll(() => server.close())
beforeEach(() => {
  asked = []
  services = { 'cal/v1/certificates': () => [{ descriptor: signed('ce') }] }
})

const signed = (data: string) => ({ data, signatures: { prod: 'abc', test: 'ff' } })
const certificate = (keyUsageNumber: number) => ({
  keyUsageNumber,
  payload: Uint8Array.of(0xce, 0x15, 2, 0x0a, 0xbc),
})

const contract = `0x${'Aa'.repeat(20)}`
const key = contract.toLowerCase()
const token = `0x${'bb'.repeat(20)}`
/** Ticker "ABCDE", then address, decimals and chain. */
const tokenData = `4142434445${'bb'.repeat(20)}0000001200000001`
const call: ContextInput = {
  to: contract,
  chainId: 1,
  deviceModelId: 'tavro',
  data: '0x12345678',
  selector: '0x12345678',
}

const typesOf = (contexts: ClearSignContext[]) => contexts.map(({ type }) => type)

const path = (...elements: object[]) => ({
  type_family: 'ADDRESS',
  type: 'path',
  binary_path: { type: 'DATA', elements },
})
const constant = { type_family: 'ADDRESS', type: 'constant', value: token }
const leaf = { type: 'LEAF', leaf_type: 'STATIC_LEAF' }
const describeCall = (...params: object[]) => ({
  type: 'calldata',
  version: 'v1',
  transaction_info: { descriptor: signed('01') },
  enums: { 10: { 1: signed('a1') }, 2: { 11: signed('2b'), 3: signed('23') } },
  fields: params.map((param, index) => ({ descriptor: `f${index}`, param })),
})
const filed = (descriptor: object, address = key) => ({
  descriptors_calldata: { [address]: { '0x12345678': descriptor } },
})

test('a call is described in words, whatever fails beside it', async () => {
  const value = path({ type: 'TUPLE', offset: 0 }, leaf)
  const good = describeCall(
    { type: 'TOKEN_AMOUNT', value, token: constant },
    { type: 'CALLDATA', value, callee: path({ type: 'ARRAY', weight: 2 }), selector: constant },
    { type: 'RAW', value },
    { type: 'ENUM', value: constant },
  )
  services['cal/v1/dapps'] = ({ output }) =>
    output === 'descriptors_calldata'
      ? [filed(describeCall({ type: 'NEW', value })), filed(good)]
      : undefined
  services[`names/v2/names/ethereum/1/reverse/${contract}`] = async ({ types, sources }) => {
    // The first loader answers last.
    await new Promise(resolve => setTimeout(resolve, 50))
    expect({ types, sources }).toEqual({ types: 'eoa', sources: 'ens' })
    return { signedDescriptor: signed('d0'), keyId: 'any', keyUsage: 'trusted_name' }
  }

  const contexts = await createEthereumContextModule().getContexts(call)
  const [plugin, ...others] = contexts
  expect(plugin).toMatchObject({
    type: 'ERROR',
    error: { message: '[ContextModule] HttpExternalPluginDataSource: Error fetching dapp infos' },
  })
  const field = 'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION'
  const valuePath = [
    { type: 'TUPLE', offset: 0 },
    { type: 'LEAF', leafType: 'STATIC_LEAF' },
  ]
  const callee = [{ type: 'ARRAY', itemSize: 2 }]
  const of = { certificate: certificate(11) }
  expect(others).toEqual([
    { type: 'ETHEREUM_TRUSTED_NAME', payload: 'd015020abc', certificate: certificate(4) },
    { type: 'ETHEREUM_TRANSACTION_INFO', payload: '0181ff020abc', ...of },
    { type: 'ETHEREUM_ENUM', id: 2, value: 3, payload: '2381ff020abc', ...of },
    { type: 'ETHEREUM_ENUM', id: 2, value: 11, payload: '2b81ff020abc', ...of },
    { type: 'ETHEREUM_ENUM', id: 10, value: 1, payload: 'a181ff020abc', ...of },
    { type: field, payload: 'f0', reference: { type: 'TOKEN', value: token } },
    { type: field, payload: 'f1', reference: { type: 'CALLDATA', valuePath, callee } },
    { type: field, payload: 'f2' },
    { type: field, payload: 'f3' },
  ])
})

test('a call to a proxy is described by the contract behind it', async () => {
  let isBack = false
  services['names/v2/ethereum/1/contract/proxy/delegate'] = (_query, body) => {
    if (!isBack) {
      isBack = true
      return new HttpResponse(null, { status: 503 })
    }
    expect(JSON.parse(body)).toEqual({ proxy: contract, data: call.data, challenge: '' })
    return { addresses: [token], signedDescriptor: 'dd' }
  }
  services['cal/v1/dapps'] = ({ contracts }) =>
    contracts === token ? [filed(describeCall(), token)] : []
  const calldataTypes = [
    'ETHEREUM_PROXY_INFO',
    'ETHEREUM_TRANSACTION_INFO',
    'ETHEREUM_ENUM',
    'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION',
  ] as const
  const module = createEthereumContextModule()
  const [proxy, information] = await module.getContexts(call, calldataTypes)
  expect(proxy).toEqual({ type: 'ETHEREUM_PROXY_INFO', payload: '0x' })
  expect(information).toMatchObject({ type: 'ETHEREUM_TRANSACTION_INFO' })

  expect(await module.getContexts({ ...call, deviceModelId: 'pelloA' }, calldataTypes)).toEqual([])
})

test('expected types choose the loaders', async () => {
  const module = createEthereumContextModule()
  const transfer = { ...call, selector: '0xa9059cbb', data: '0xa9059cbb' }
  services['cal/v1/tokens'] = () => [{ descriptor: signed(tokenData) }]
  expect(await module.getContexts(transfer, ['ETHEREUM_TOKEN'])).toEqual([
    { type: 'ETHEREUM_TOKEN', payload: `05${tokenData}abc` },
  ])
  expect(asked).toEqual(['cal/v1/tokens'])

  const descriptor = { signedDescriptor: '5a', keyId: 'any', keyUsage: 'unheard_of' }
  services[`names/v2/ethereum/1/safe/account/${contract}`] = () => ({
    accountDescriptor: descriptor,
    signersDescriptor: descriptor,
  })
  const account: ContextInput = {
    safeContractAddress: contract,
    chainId: 1,
    deviceModelId: 'tavro',
    challenge: '01020304',
  }
  const safe = await module.getContexts(account, ['ETHEREUM_SAFE', 'ETHEREUM_SIGNER'])
  expect(typesOf(safe)).toEqual(['ETHEREUM_SAFE', 'ETHEREUM_SIGNER'])
  expect(safe[1]).toMatchObject({ payload: '5a', certificate: certificate(-1) })
  expect(typesOf(await module.getContexts(account))).toEqual([])
})

test('a plugin gets the tokens that its call names', async () => {
  const method = 'function swap(uint256 amount, address[] path, uint256)'
  const data = new Interface([method]).encodeFunctionData('swap', [1, [key, token], 0])
  const selector = data.slice(0, 10)
  let erc20OfInterest = ['1.-1', 'path.0']
  services['cal/v1/dapps'] = ({ output }) =>
    output === 'b2c,b2c_signatures,abis' && [
      {
        b2c: {
          contracts: [
            { address: token },
            {
              address: key,
              selectors: {
                [selector]: { erc20OfInterest, method: 'swap', plugin: 'Paraswap' },
                '0x12345678': { method: 'described in part' },
              },
            },
          ],
        },
        b2c_signatures: { [key]: { [selector]: { signature: '51', serialized_data: 'da' } } },
        abis: { [key]: JSON.parse(new Interface([method]).formatJson()) },
      },
    ]
  services['cal/v1/tokens'] = ({ contract_address: address }) =>
    address?.toLowerCase() === token ? [{ descriptor: signed(tokenData) }] : []
  const load = () =>
    createEthereumContextModule().getContexts({ to: contract, data, selector, chainId: 1 }, [
      'ETHEREUM_EXTERNAL_PLUGIN',
      'ETHEREUM_TOKEN',
    ])
  const contexts = await load()
  expect(typesOf(contexts)).toEqual(['ETHEREUM_TOKEN', 'ERROR', 'ETHEREUM_EXTERNAL_PLUGIN'])
  expect(contexts[2]).toMatchObject({ payload: 'da51' })

  erc20OfInterest = ['0']
  expect(await load()).toMatchObject([
    { error: { message: '[ContextModule] ExternalPluginContextLoader: Unable to get address' } },
  ])
})

test('a field is described, or said to be unknown', async () => {
  const module = createEthereumContextModule()
  const field = { chainId: 1, address: token, deviceModelId: 'tavro' } as const
  expect(await module.getFieldContext(field, 'ETHEREUM_TOKEN')).toMatchObject({
    error: { message: expect.stringMatching(/^Loader not found for field: .* ETHEREUM_TOKEN$/) },
  })
  services['cal/v1/tokens'] = () => [{ descriptor: signed(tokenData) }]
  expect(await module.getFieldContext(field, 'ETHEREUM_TOKEN')).toMatchObject({
    type: 'ETHEREUM_TOKEN',
    certificate: certificate(8),
  })
})

const message: TypedMessage = {
  types: {
    EIP712Domain: [{ name: 'verifyingContract', type: 'address' }],
    Order: [
      { name: 'pay', type: 'Item' },
      { name: 'get', type: 'Item[]' },
      { name: 'to', type: 'address' },
    ],
    Item: [
      { name: 'token', type: 'address' },
      { name: 'amount', type: 'uint256' },
    ],
  },
  primaryType: 'Order',
  domain: { chainId: '1', verifyingContract: contract },
  message: {
    pay: { token, amount: '5' },
    get: [
      { token, amount: '1' },
      { token: contract, amount: '2' },
    ],
    to: contract,
  },
}
const schemaHash = getSchemaHash(message.types)
const signatures = { prod: 'ab' }
const filters = {
  contractName: { label: 'Exchange', signatures },
  fields: [
    { path: 'pay.token', label: 'Pay', format: 'token', tokenIndex: 0, signatures },
    { path: 'pay.amount', label: 'Pay', format: 'amount', tokenIndex: 0, signatures },
    { path: 'get.[].token', label: 'Get', format: 'token', tokenIndex: 1, signatures },
    {
      path: 'to',
      label: 'To',
      format: 'trusted-name',
      types: ['eoa'],
      sources: ['ens'],
      typesAndSourcesPayload: '0101',
      signatures,
    },
  ],
}

test('a typed message gets its filters, also through a proxy', async () => {
  let described = key
  services['cal/v1/dapps'] = ({ contracts }) =>
    contracts === described
      ? [{ eip712_signatures: { [described]: { [schemaHash]: filters } } }]
      : []
  services['cal/v1/tokens'] = () => [{ descriptor: signed(tokenData) }]
  services['names/v2/ethereum/1/contract/proxy/delegate'] = () => ({
    addresses: [token],
    signedDescriptor: 'dd',
  })
  const module = createEthereumContextModule()
  const request = { message, deviceModelId: 'tavro', challenge: '01020304' } as const
  const found = await module.getTypedDataFilters(request)
  expect(found).toMatchObject({
    messageInfo: { displayName: 'Exchange', filtersCount: 4, signature: 'ab' },
    filters: { 'pay.amount': { type: 'amount', displayName: 'Pay', tokenIndex: 0 } },
    trustedNamesAddresses: { to: key },
    certificate: certificate(11),
    proxy: undefined,
  })
  // The list holds two tokens, which one descriptor cannot stand for.
  expect(found.tokens).toEqual({ 0: `05${tokenData}abc` })

  described = token
  expect(await module.getTypedDataFilters(request)).toMatchObject({
    messageInfo: { displayName: 'Exchange' },
    proxy: { type: 'ETHEREUM_PROXY_INFO', payload: 'dd', certificate: certificate(4) },
  })
  described = ''
  await expect(module.getTypedDataFilters(request)).rejects.toThrow('no filters for contract')
})

test('a gate behind a proxy comes with the proof of the proxy', async () => {
  services['names/v2/ethereum/1/contract/proxy/delegate'] = () => ({
    addresses: [token.slice(2).toUpperCase()],
    signedDescriptor: 'dd',
  })
  services['cal/v1/dapps'] = ({ contracts }) =>
    contracts === token ? [{ gated_descriptors: { [token]: { [schemaHash]: signed('9a') } } }] : []
  const input = { data: message, chainId: 1, deviceModelId: 'tavro', challenge: '' } as const
  const types = ['ETHEREUM_PROXY_INFO', 'ETHEREUM_GATED_SIGNING'] as const
  expect(await createEthereumContextModule().getContexts(input, types)).toEqual([
    { type: 'ETHEREUM_PROXY_INFO', payload: 'dd', certificate: certificate(4) },
    { type: 'ETHEREUM_GATED_SIGNING', payload: '9a15020abc', certificate: certificate(15) },
  ])
})

test('a network is described for the device that asks', async () => {
  const descriptor = { ...signed('0e'), descriptorType: 'network', descriptorVersion: 'v1' }
  services['cal/v1/networks'] = () => [
    { id: 'base', descriptors: { TAVRO: descriptor, other: descriptor }, icons: { TAVRO: '1c' } },
  ]
  const module = createEthereumContextModule()
  expect(await module.getContexts({ chainId: 8453, deviceModelId: 'tavro' })).toEqual([
    { type: 'ETHEREUM_DYNAMIC_NETWORK', payload: '0e15020abc', certificate: certificate(12) },
    { type: 'ETHEREUM_DYNAMIC_NETWORK_ICON', payload: '1c' },
  ])
  expect(await module.getContexts({ chainId: 8453, deviceModelId: 'kyra' })).toEqual([])
})

test('what someone typed stays one step of the address', async () => {
  const config = readSigningServicesConfig()
  const tools = { config, ask: askService, loadCertificate: async () => undefined }
  const resolve = (domain: string) =>
    getDomainNamePayload(tools, { chainId: 1, domain, challenge: '00' })
  await expect(resolve('../../x?types=#')).rejects.toThrow('Failed to fetch domain name')
  expect(asked).toEqual(['names/v2/names/ethereum/1/forward/..%2F..%2Fx%3Ftypes%3D%23'])
  await expect(resolve('..')).rejects.toThrow('Failed to fetch domain name')
  expect(asked).toHaveLength(1)
})

test('signatures carry their length', async () => {
  expect(appendSignatureToPayload('aa', 'ab'.repeat(72), '15')).toMatch(/^aa1548ab/)
  expect(appendSignatureToPayload('aa', 'ab'.repeat(256), '81ff')).toMatch(/^aa81ff0100ab/)
  // Only the first certificate counts, even when it lacks the signature.
  services['cal/v1/certificates'] = () => [
    { descriptor: { data: 'ce', signatures: { test: 'ff' } } },
    { descriptor: signed('ce') },
  ]
  const access = { config: readSigningServicesConfig(), ask: askService }
  const request = { keyId: 'any', keyUsage: 'calldata', targetDevice: 'tavro' }
  await expect(fetchCertificate(access, request)).rejects.toThrow('failed to fetch PKI')
})
