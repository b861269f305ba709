import { utf8ToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { answerCommands, joinParts } from './answer-commands.ts'

test('an app answers whole requests to its own commands, and refuses the rest', () => {
  const joined = joinParts(
    (received, { p2 }) => (p2 === 1 ? received : undefined),
    ({ p1 }) => p1 === 0,
  )
  const app = answerCommands(0x55, { 2: joined })
  const send = (text: string, { cla = 0x55, ins = 2, p1 = 1, p2 = 0 }) =>
    app({ cla, ins, p1, p2, data: utf8ToBytes(text) })

  expect(() => send('', { cla: 0x56 })).toThrow('6e00')
  expect(() => send('', { ins: 3 })).toThrow('6d00')
  expect(() => send('a later part', {})).toThrow('b007')
  expect(send('forgotten', { p1: 0 })).toBeUndefined()
  expect(send('a', { p1: 0 })).toBeUndefined()
  expect(send('b', {})).toBeUndefined()
  expect(send('c', { p2: 1 })).toEqual(utf8ToBytes('abc'))
  expect(() => send('d', { p2: 1 })).toThrow('b007')
})
