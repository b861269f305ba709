import { beforeAll, expect, it } from 'vitest'
import { setNetworkConfig } from '#core/network/network.ts'
import { liveOnce, type Troubles } from './testing/random-life.ts'

beforeAll(() => setNetworkConfig({ getCallsRetry: 0 }))

const failures: Troubles = { lostAnswers: true, crashes: true }
const all: Troubles = { ...failures, rotations: true, lies: true }

// Whoever changes how edits are joined should let some thousands live once.
it.each<[string, number, Troubles]>([
  ['when all goes well', 30, {}],
  ['when answers are lost and programs crash', 50, failures],
  ['when keys change', 80, { ...failures, rotations: true }],
  ['when the service lies', 100, all],
  ['with the real key ring', 5, { ...all, signatures: true }],
])('keeps every edit %s', async (_, lives, troubles) => {
  for (let seed = 1; seed <= lives; seed++) {
    expect(await liveOnce(seed, troubles), `life ${seed}`).toEqual([])
  }
})
