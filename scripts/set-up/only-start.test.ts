import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { isOnlyStart } from './only-start.mjs'

test('a second start hands its link to the first, which may follow one that was killed', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'start-'))
  await writeFile(join(folder, 'start.sock'), '')
  const hear = vi.fn()
  expect(await isOnlyStart(hear, [], folder)).toBe(true)
  expect(await isOnlyStart(vi.fn(), ['talisokova://market'], folder)).toBe(false)
  expect(hear).toHaveBeenCalledWith(['talisokova://market'])
  await rm(folder, { recursive: true })
})
