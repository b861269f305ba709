import { beforeAll, expect, it } from 'vitest'
import { setNetworkConfig } from '#core/network/network.ts'
import { liveOnce } from './testing/random-life.ts'
beforeAll(() => setNetworkConfig({ getCallsRetry: 0 }))
const all = { lostAnswers: true, crashes: true, rotations: true, lies: true }
it('lives', async () => {
  for (let seed = 1000; seed <= 2200; seed++) expect(await liveOnce(seed, all), `life ${seed}`).toEqual([])
}, 300000)
it('real', async () => {
  for (let seed = 1000; seed <= 1060; seed++) expect(await liveOnce(seed, { ...all, signatures: true }), `life ${seed}`).toEqual([])
}, 300000)
