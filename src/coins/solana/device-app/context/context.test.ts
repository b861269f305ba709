import { expect, test } from 'vitest'
import { findTemplateDescriptors } from '../commands/descriptors.ts'
import type { MessageInstruction } from '../formats/read-message.ts'
import { checkAccountSchema } from './account-schema.ts'
import { matchBasicFlowRule } from './basic-flow.ts'
import type { AccountSchema } from './instruction-descriptor.ts'
import { COMPUTE_BUDGET_PROGRAM } from './program-ids.ts'

const call = (programId: string, ...data: number[]): MessageInstruction => ({
  programId,
  accounts: [],
  data: Uint8Array.from(data),
})
const price = call(COMPUTE_BUDGET_PROGRAM, 3)
const pay = call('P', 12, 1)
const open = call('Q', 1)
const entry = (programId: string, ...start: number[]) => ({
  programId,
  discriminators: [Uint8Array.from(start)],
})
const rules = [
  { id: 'never', required: [entry('R', 1)], allowed: [] },
  { id: 'payment', required: [entry('P', 12)], allowed: [entry('Q', 1)] },
]

test.each([
  ['payment', [price, price, open, pay]],
  [undefined, [pay, pay]],
  [undefined, [open]],
  [undefined, [pay, price]],
  [undefined, [pay, call('Q', 2)]],
  [undefined, [price]],
])('the app shows by itself: %s', (rule, instructions) => {
  expect(matchBasicFlowRule(rules, { instructions, usesLookupTables: false })).toBe(rule)
  expect(matchBasicFlowRule(rules, { instructions, usesLookupTables: true })).toBeUndefined()
})

test('a prepared swap is described as its plan has it, with or without a limit', () => {
  const signed = (data: string) => ({
    data,
    signature: '',
    descriptorType: 'swap',
    descriptorVersion: 'v1',
  })
  const template = {
    descriptors: {
      'P:': [signed('any')],
      'P:0c': [signed('free'), { ...signed('limited'), has_basis_point: true }],
    },
    instructions: [
      { program_id: 'P', discriminator_hex: '0c', has_basis_point: true },
      { program_id: 'P', discriminator_hex: '0c', has_basis_point: false },
    ],
  }
  const found = findTemplateDescriptors(template, [price, pay, call('P', 5), pay])
  expect(found.map(({ data }) => data)).toEqual(['limited', 'any', 'free'])
})

const schema: AccountSchema = {
  count_min: 1,
  count_max: 3,
  slots: [{ signer: 'REQUIRED', writable: 'EITHER' }],
  remaining_policy: { signer: 'FORBIDDEN', writable: 'REQUIRED' },
}
const [signer, target] = [
  { isSigner: true, isWritable: false },
  { isSigner: false, isWritable: true },
]

test.each([
  [[signer, target, target], undefined],
  [[], 'account count 0 below COUNT_MIN 1'],
  [[signer, target, target, target], 'account count 4 above COUNT_MAX 3'],
  [[target], 'slot 0 is not a signer but the schema requires it'],
  [[signer, signer], 'slot 1 is a signer but the schema forbids it'],
  [
    [signer, { isSigner: false, isWritable: false }],
    'slot 1 is not writable but the schema requires it',
  ],
])('%j: %s', (accounts, refusal) => {
  expect(checkAccountSchema(schema, accounts)).toBe(refusal)
  expect(
    checkAccountSchema({ ...schema, count_max: 255 }, [signer, ...Array(200).fill(target)]),
  ).toBe(undefined)
})
