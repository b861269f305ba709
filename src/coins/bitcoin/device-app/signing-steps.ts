import type { SigningCallbacks } from './payment-arguments.ts'

/** Gives a function to call once for each step of a signing. */
export function countSteps(
  total: number,
  onDeviceStreaming: SigningCallbacks['onDeviceStreaming'],
): () => void {
  let index = 0
  return () => {
    onDeviceStreaming?.({ index, total, progress: (index + 1) / total })
    index += 1
  }
}
