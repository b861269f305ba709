import { afterEach, expect, test, vi } from 'vitest'
import { answerNode, context } from '../../testing/answer-node.ts'
import { estimateTemplateFee, medianOf } from './template-fee.ts'

const template = {
  sender: 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL',
  kind: 'transfer',
} as const

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('nobody waits for a node that names no fee, and what it says later counts', async () => {
  vi.useFakeTimers()
  const blockhashes = ['11111111111111111111111111111112', '11111111111111111111111111111113']
  let asked = 0
  answerNode(
    {},
    {
      getLatestBlockhash: () => ({
        context: { slot: 1 },
        value: { blockhash: blockhashes[Math.min(asked++, 1)], lastValidBlockHeight: 1 },
      }),
      getFeeForMessage: () => ({ value: asked === 2 ? 7000 : null }),
    },
  )
  expect(await estimateTemplateFee(context, template)).toBe(5000n)
  await vi.advanceTimersByTimeAsync(5000)
  expect(await estimateTemplateFee(context, template)).toBe(7000n)
})

test.each([
  [[3, 1, 20], 3],
  [[4, 1, 30, 2], 3],
  [[0.2, 0.1], 0.15],
  [[], 0],
])('in the middle of %j stands %d', (numbers, middle) => {
  expect(medianOf(numbers)).toBe(middle)
})
