import { TypedDataEncoder } from 'ethers'
import { expect, test, vi } from 'vitest'
import { getSchemaHash } from '#clear-signing/core/typed-message.ts'
import {
  computeEIP712DisplayFields,
  getEip712DisplayFields,
  getValueFromPath,
} from './eip712-display.ts'

const contract = `0x${'Ab'.repeat(20)}`
const types = {
  EIP712Domain: [
    { name: 'name', type: 'string' },
    { name: 'version', type: 'string' },
    { name: 'chainId', type: 'uint256' },
  ],
  Details: [
    { name: 'token', type: 'address' },
    { name: 'amount', type: 'uint160' },
    { name: 'expiration', type: 'uint48' },
  ],
  PermitSingle: [{ name: 'details', type: 'Details[]' }],
}
const details = [
  { token: contract.toLowerCase(), amount: '7', expiration: '1700000000' },
  { token: contract.toLowerCase(), amount: '9', expiration: '1' },
]
const message = {
  types,
  primaryType: 'PermitSingle',
  domain: { name: '', version: '1', chainId: 1, verifyingContract: contract },
  message: { details },
}

test('a message that nobody describes shows its domain and hash', async () => {
  const { EIP712Domain, ...own } = types
  const hash = TypedDataEncoder.hashStruct('PermitSingle', own, message.message)
  expect(await getEip712DisplayFields({ standard: 'EIP712', message })).toEqual([
    { label: 'version', value: '1' },
    { label: 'chainId', value: '1' },
    { label: 'Message hash', value: hash },
  ])
  // The type of the domain may be missing: then all that the domain holds is signed.
  const domain = { ...message.domain, verifyingContract: contract.toLowerCase() }
  const untyped = await computeEIP712DisplayFields({ ...message, domain, types: own })
  expect(untyped?.map(({ label }) => label)).toContain('verifyingContract')
  expect(await getEip712DisplayFields({ standard: 'EIP191', message: 'hello' })).toBeNull()
  expect(await computeEIP712DisplayFields({ types })).toBeNull()
})

test('the service says what to show, else the tables do', async () => {
  const fields = ['token', 'amount', 'expiration'].map(name => ({
    path: `details.[].${name}`,
    label: name,
  }))
  const filters = { contractName: { label: 'Permit' }, fields }
  const schemaHash = getSchemaHash(types)
  const record = { eip712_signatures: { [contract.toLowerCase()]: { [schemaHash]: filters } } }
  const first = { ...message, message: { details: details.slice(0, 1) } }
  const expected = [
    { label: 'Contract', value: 'Permit' },
    { label: 'Token', value: contract.toLowerCase() },
    { label: 'Amount', value: '7' },
    { label: 'Approval expires', value: '2023-11-14 22:13:20 UTC' },
  ]
  vi.stubGlobal('fetch', async () => Response.json([{}, record]))
  expect(await computeEIP712DisplayFields(first, 'http://cal.test')).toEqual(expected)
  const all = { ...details[0], amount: String(2n ** 160n - 1n) }
  const unlimited = { ...message, message: { details: [all] } }
  expect(await computeEIP712DisplayFields(unlimited, 'http://cal.test')).toContainEqual({
    label: 'Amount',
    value: 'Unlimited',
  })
  vi.stubGlobal('fetch', async () => Response.json([]))
  const table = { [`1:${contract.toLowerCase()}:${schemaHash}`]: filters }
  expect(await computeEIP712DisplayFields(first, 'http://cal.test', { v2: table })).toEqual(
    expected,
  )
  vi.unstubAllGlobals()
})

test('a path leads through lists, and not into nowhere', () => {
  expect(getValueFromPath('details.[].amount', message)).toEqual(['7', '9'])
  expect(() => getValueFromPath('details.[].constructor', message)).toThrow('Could not find key')
})
