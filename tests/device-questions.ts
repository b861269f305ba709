import { expect, vi } from 'vitest'
import type { SandboxDevice } from '#sandbox/device/device.ts'

/** What the device shows as soon as it asks this. */
export function findQuestion(device: SandboxDevice, title: string): Promise<string[]> {
  return vi.waitFor(() => {
    const { question } = device.screen()
    expect(question?.title).toBe(title)
    return question?.lines.map(line => line.replaceAll('\u00a0', ' ')) ?? []
  })
}

/** Approves what stands before it: the opening of apps, and the look at which ones are there. */
export async function findQuestionBehindApps(
  device: SandboxDevice,
  title: string,
): Promise<string[]> {
  await vi.waitFor(
    () => {
      const asked = device.screen().question?.title
      if (asked && /^(Allow manager|Open )/.test(asked)) device.approve()
      expect(asked).toBe(title)
    },
    { interval: 100 },
  )
  return findQuestion(device, title)
}

export async function approveQuestion(device: SandboxDevice, title: string): Promise<void> {
  await findQuestion(device, title)
  device.approve()
}
