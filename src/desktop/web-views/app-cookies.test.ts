import { mkdir, mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, test, vi } from 'vitest'
import type { CdpSession } from '../browser/cdp-connection.ts'
import { createAppCookies } from './app-cookies.ts'

test('apps open and close also while the disk takes nothing', async () => {
  const directory = await mkdtemp(join(tmpdir(), 'cookies-'))
  const report = vi.spyOn(console, 'error').mockReturnValue()
  try {
    const file = join(directory, 'missing', 'app-cookies.json')
    const browser = { send: async () => ({ cookies: [] }) } as unknown as CdpSession
    const cookies = await createAppCookies(browser, file)
    const visit = async (app: string) => {
      await cookies.enter(app)
      await cookies.leave(app)
    }
    await visit('one')
    expect(report).toHaveBeenCalled()
    await mkdir(dirname(file))
    await visit('two')
    expect(JSON.parse(await readFile(file, 'utf8'))).toEqual([
      ['one', []],
      ['two', []],
    ])
  } finally {
    report.mockRestore()
    await rm(directory, { recursive: true })
  }
})
