import { spawnSync } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as delay } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { claimInstance } from './single-instance.ts'

/** As it is when the wallet has been killed. */
const leaveSocket = `net.createServer().listen('instance.sock', () => process.kill(process.pid, 'SIGKILL'))`

test.each([1, 1.5, 2])(
  'of six starts after a kill, %d ms apart, one owns the data and hears of the others',
  async pause => {
    const directory = await mkdtemp(join(tmpdir(), 'instance-'))
    spawnSync(process.execPath, ['-e', leaveSocket], { cwd: directory })
    const starts = Array.from({ length: 6 }, async (_, index) => {
      await delay(index * pause)
      return claimInstance(directory, ['start'])
    })
    const [owner, ...others] = (await Promise.all(starts)).filter(start => start !== undefined)
    expect(others).toEqual([])
    const heard: string[] = []
    owner?.onOpened(args => heard.push(...args))
    expect(heard).toHaveLength(5)
    await owner?.release()
    await rm(directory, { recursive: true })
  },
)
