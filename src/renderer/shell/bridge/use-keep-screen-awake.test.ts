// @vitest-environment jsdom
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { useKeepScreenAwake } from './use-keep-screen-awake.ts'

it('lets the screen sleep again, also when the hold is granted after the end', async () => {
  const held = new Set<number>()
  const grants: (() => void)[] = []
  startFakeMainProcess({
    'power:keep-awake': () =>
      new Promise<number>(resolve => {
        const id = grants.length
        grants.push(() => {
          held.add(id)
          resolve(id)
        })
      }),
    'power:release': id => void held.delete(id),
  })
  const { rerender, unmount } = renderHook(useKeepScreenAwake, { initialProps: true })
  await waitFor(() => expect(grants).toHaveLength(1))
  grants[0]?.()
  await waitFor(() => expect(held).toEqual(new Set([0])))
  rerender(false)
  await waitFor(() => expect(held.size).toBe(0))

  rerender(true)
  await waitFor(() => expect(grants).toHaveLength(2))
  unmount()
  grants[1]?.()
  expect(held.size).toBe(1)
  await waitFor(() => expect(held.size).toBe(0))
})
