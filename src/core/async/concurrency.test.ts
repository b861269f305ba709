import { setTimeout as wait } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { mapWithConcurrencyLimit } from './concurrency.ts'

it('keeps the order and the limit', async () => {
  let running = 0
  let most = 0
  const results = await mapWithConcurrencyLimit(3, [5, 1, 4, 1, 3, 1, 2], async (item, index) => {
    most = Math.max(most, ++running)
    await wait(item)
    running--
    return `${index}:${item}`
  })
  expect(results.join(' ')).toBe('0:5 1:1 2:4 3:1 4:3 5:1 6:2')
  expect(most).toBe(3)
})

it('starts nothing more after a failure', async () => {
  const started: number[] = []
  const job = async (item: number) => {
    started.push(item)
    await wait(1)
    if (item === 1) throw new Error('no')
  }
  await expect(mapWithConcurrencyLimit(2, [1, 2, 3, 4, 5, 6], job)).rejects.toThrow('no')
  await wait(10)
  expect(started.length).toBeLessThan(5)
})
