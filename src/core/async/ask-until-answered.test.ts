import { afterEach, expect, test, vi } from 'vitest'
import { askUntilAnswered } from './ask-until-answered.ts'

afterEach(() => void vi.useRealTimers())

test('after an hour without a service, its answer is there half a minute after it is back', async () => {
  vi.useFakeTimers()
  const ask = vi.fn(async () => 'an answer').mockRejectedValue(new Error('away'))
  const onAnswer = vi.fn()
  askUntilAnswered(ask, () => {}).subscribe(onAnswer)
  await vi.advanceTimersByTimeAsync(3_600_000)
  ask.mockResolvedValue('an answer')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(onAnswer).toHaveBeenCalledWith('an answer')
})
