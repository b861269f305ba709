import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createAsyncCache, shareCalls } from './async-cache.ts'

describe('createAsyncCache', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('shares a result until it is too old, and computes anew when forced', async () => {
    let count = 0
    const cached = createAsyncCache(
      async (name: string) => `${name} ${++count}`,
      name => name,
      { ttl: 1000 },
    )
    expect(await Promise.all([cached('a'), cached('a'), cached('b')])).toEqual([
      'a 1',
      'a 1',
      'b 2',
    ])
    expect(await cached.force('a')).toBe('a 3')
    vi.advanceTimersByTime(999)
    expect(await cached('a')).toBe('a 3')
    vi.advanceTimersByTime(1)
    expect(await cached('a')).toBe('a 4')
    vi.setSystemTime(Date.now() - 3_600_000)
    expect(await cached('a')).toBe('a 5')
    cached.hydrate('a', 'known')
    expect(await cached('a')).toBe('known')
  })

  it('keeps no failure, also when a newer result has come meanwhile', async () => {
    const compute = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('fine')
    const cached = createAsyncCache(compute, () => 'key')
    const failing = cached()
    const forced = cached.force()
    await expect(failing).rejects.toThrow('offline')
    await forced
    expect(await cached()).toBe('fine')
    expect(compute).toHaveBeenCalledTimes(2)
  })

  it('drops the keys that were asked for longest ago', async () => {
    const compute = vi.fn(async (key: string) => key)
    const cached = createAsyncCache(compute, key => key, { max: 2 })
    for (const key of ['a', 'b', 'a', 'c', 'a', 'b']) await cached(key)
    expect(compute.mock.calls.flat()).toEqual(['a', 'b', 'c', 'b'])
  })
})

it('shares what is being asked, and keeps nothing of it', async () => {
  let count = 0
  const ask = async (name: string) => {
    if (++count === 2) throw new Error('offline')
    return `${name} ${count}`
  }
  const shared = shareCalls(ask, name => name)
  expect(await Promise.all([shared('a'), shared('a')])).toEqual(['a 1', 'a 1'])
  await expect(shared('a')).rejects.toThrow('offline')
  expect(await shared('a')).toBe('a 3')
})
