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

export async function approveQuestion(device: SandboxDevice, title: string): Promise<void> {
  await findQuestion(device, title)
  device.approve()
}
