import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { retry } from './retry.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('waits longer before each try and fails with the last error', async () => {
  const times: number[] = []
  const start = Date.now()
  const job = async () => {
    times.push(Date.now() - start)
    throw new Error(`try ${times.length}`)
  }
  const result = retry(job, { maxRetry: 3, interval: 100, intervalMultiplicator: 2 })
  await Promise.all([vi.advanceTimersByTimeAsync(1000), expect(result).rejects.toThrow('try 4')])
  expect(times).toEqual([0, 100, 300, 700])
})

it('gives up at once when trying again cannot help', async () => {
  const job = vi.fn().mockRejectedValue(new Error('refused'))
  await expect(retry(job, { retryCondition: () => false })).rejects.toThrow('refused')
  expect(job).toHaveBeenCalledTimes(1)
})
