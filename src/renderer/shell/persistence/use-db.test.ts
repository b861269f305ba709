// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { flushWrites } from './key-writer.ts'
import { useDB } from './use-db.ts'

type Apps = { ids: string[] }

it.each([
  ['stored', { ids: ['a'] }, ['a', 'b']],
  ['nothing', undefined, ['b']],
])('applies an early update to what was stored: %s', async (_, stored, ids) => {
  const { data } = startFakeMainProcess()
  data.app = { discover: stored }
  const { result } = renderHook(() =>
    useDB('app', 'discover', { ids: [] } as Apps, state => state.ids),
  )
  await act(async () => result.current[1](({ ids }) => ({ ids: [...ids, 'b'] })))
  expect(result.current[0]).toEqual(ids)
  await flushWrites()
  expect(data.app).toEqual({ discover: { ids } })
})

it('writes nothing over what it could not read', async () => {
  const { data } = startFakeMainProcess({
    getKey: () => {
      throw new Error('disk')
    },
  })
  data.app = { discover: { ids: ['a'] } }
  const { result } = renderHook(() => useDB('app', 'discover', { ids: [] } as Apps))
  await waitFor(() => expect(result.current[2]).toBe(true))
  await act(async () => result.current[1]({ ids: ['b'] }))
  await flushWrites()
  expect([result.current[0], data.app]).toEqual([{ ids: ['b'] }, { discover: { ids: ['a'] } }])
})
