import { beforeEach, expect, test } from 'vitest'
import type { Ipc } from './main-window-script.ts'
import { readAhead } from './read-ahead.ts'

const stored: Record<string, unknown> = {}
let questions: string[]
let isLocked: boolean
let ipc: Ipc

beforeEach(async () => {
  stored.settings = { theme: 'dark' }
  questions = []
  isLocked = false
  const main: Ipc = {
    on: () => () => undefined,
    untilListsRead: async () => undefined,
    async invoke(channel, ...args) {
      questions.push([channel, ...args].join(' '))
      if (channel === 'getKeys') return structuredClone(stored)
      if (channel === 'hasBeenDecrypted') return !isLocked
      const [, keyPath, value] = args as [string, string, unknown]
      if (channel === 'setKey') stored[keyPath] = value
      return channel === 'getKey' ? stored[keyPath] : undefined
    },
  }
  ipc = readAhead(main, ['accounts', 'settings', 'wallet'])
  await ipc.invoke('page-started')
})

test('what is stored is there before the page asks for it, and comes once', async () => {
  const before = questions.length
  expect(await ipc.invoke('getKey', 'app', 'settings', undefined)).toEqual({ theme: 'dark' })
  expect(questions).toHaveLength(before)

  stored.settings = { theme: 'light' }
  expect(await ipc.invoke('getKey', 'app', 'settings')).toEqual({ theme: 'light' })
  expect(await ipc.invoke('getKey', 'window', 'wallet')).toBeUndefined()
  expect(questions.slice(before)).toEqual(['getKey app settings', 'getKey window wallet'])
})

test('nobody gets a value from before a change', async () => {
  await ipc.invoke('setKey', 'app', 'settings', { theme: 'light' })
  expect(await ipc.invoke('getKey', 'app', 'settings')).toEqual({ theme: 'light' })
})

test('accounts come only when they can be read: a lock screen needs none', async () => {
  expect(await ipc.invoke('hasBeenDecrypted')).toBe(true)
  expect(questions).toContain('getKey app accounts')

  isLocked = true
  questions = []
  await ipc.invoke('page-started')
  expect(await ipc.invoke('hasBeenDecrypted')).toBe(false)
  expect(questions).not.toContain('getKey app accounts')
})
