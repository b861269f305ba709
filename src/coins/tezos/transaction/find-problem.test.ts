import { expect, test } from 'vitest'
import { explainRefusal } from './find-problem.ts'
import { findRefusal } from './try-intent.ts'

const few = { string: 'NotEnoughBalance' }

test.each([
  ['an older token', { prim: 'Pair', args: [few, { int: '7' }] }, { name: 'NotEnoughBalance' }],
  ['a newer token', { string: 'FA2_INSUFFICIENT_BALANCE' }, { name: 'NotEnoughBalance' }],
  ['one that says nothing', { prim: 'Unit' }, { name: 'NotEnoughBalance' }],
  ['one that takes no coins', { string: 'DONT_SEND_TEZ' }, { reason: 'DONT_SEND_TEZ' }],
  ['one that gives a number', { int: '24' }, { reason: '24' }],
])('the refusal of a contract is told: %s', (_what, value, error) => {
  const errors = [
    { id: 'proto.023-PtSeouLo.michelson_v1.runtime_error' },
    { id: 'proto.023-PtSeouLo.michelson_v1.script_rejected', with: value },
  ]
  const results = [{ status: 'backtracked' }, { status: 'failed', errors }, { status: 'skipped' }]
  const refusal = findRefusal(results)
  expect(refusal && explainRefusal(refusal, 'send')).toMatchObject({ amount: error })
})

test('what nobody has foreseen is told as the chain calls it', () => {
  const refusal = { id: 'proto.023-PtSeouLo.michelson_v1.bad_contract_parameter' }
  expect(explainRefusal(refusal, 'send').amount).toMatchObject({
    name: 'TezosTransactionRefused',
    reason: 'bad contract parameter',
  })
})

test.each([
  ['delegate', 'InvalidAddressBecauseAlreadyDelegated'],
  ['undelegate', 'AccountNeedResync'],
])('what has been done elsewhere is told: %s', (type, name) => {
  const refusal = { id: 'proto.023-PtSeouLo.delegate.unchanged' }
  expect(explainRefusal(refusal, type).recipient).toMatchObject({ name })
})
