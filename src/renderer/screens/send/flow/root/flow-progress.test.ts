import { expect, it } from 'vitest'
import type { ReachableStep } from '../flow-types.ts'
import { advanceFlow, type FlowEvent, startProgress } from './flow-progress.ts'

const next: FlowEvent = { type: 'next' }
const back: FlowEvent = { type: 'back' }
const to = (step: ReachableStep): FlowEvent => ({ type: 'step', step })
const pay = (memo: string): FlowEvent => ({
  type: 'recipient',
  recipient: { address: 'r1', memo: { value: memo } },
})

it.each<[string, FlowEvent[], string]>([
  ['the main road', [pay('7'), next, next], 'RECIPIENT AMOUNT SIGNATURE'],
  ['a question without a memo', [pay(' '), next], 'RECIPIENT SKIP_MEMO_CONFIRMATION'],
  [
    'no such question for an account of one’s own',
    [{ type: 'recipient', recipient: { address: 'r1', isOwnAccount: true } }, next],
    'RECIPIENT AMOUNT',
  ],
  ['no way back to an answered question', [pay(''), next, next], 'RECIPIENT AMOUNT'],
  [
    'a side step ends where it was opened',
    [pay('7'), next, to('CUSTOM_FEES'), next],
    'RECIPIENT AMOUNT',
  ],
  [
    'and may lead on to another',
    [pay('7'), next, to('COIN_CONTROL'), to('CUSTOM_FEES'), back, next],
    'RECIPIENT AMOUNT COIN_CONTROL SIGNATURE',
  ],
  [
    'a passed step is the way back',
    [pay('7'), next, to('COIN_CONTROL'), to('AMOUNT')],
    'RECIPIENT AMOUNT',
  ],
  ['the device has the last word', [pay('7'), next, next, next], 'RECIPIENT AMOUNT SIGNATURE'],
  ['nothing lies before the first step', [back], 'RECIPIENT'],
])('%s', (_, events, path) => {
  const start = startProgress('RECIPIENT', null)
  const end = events.reduce((progress, event) => advanceFlow(progress, event, () => true), start)
  expect(end.path.join(' ')).toBe(path)
})

it('comes back to the balances, not to their sync', () => {
  const events = [to('BALANCE_TYPE_SYNC'), next, back]
  const end = events.reduce(
    (progress, event) => advanceFlow(progress, event),
    startProgress('BALANCE_TYPE', null),
  )
  expect(end.path).toEqual(['BALANCE_TYPE'])
})
