import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type DeviceServer, PolledTransport } from './polled-transport.ts'
import { TransportId } from './transport.ts'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('one lost answer of the server takes no device from its user', async () => {
  const device = { id: 'a', modelId: 'tavro', name: 'Tavro' } as const
  const reply = new Promise<Uint8Array>(resolve => setTimeout(resolve, 5000, Uint8Array.of(144, 0)))
  const listDevices = vi.fn<DeviceServer['listDevices']>(async () => [device])
  const transport = new PolledTransport(TransportId.emulator, {
    listDevices,
    exchange: () => reply,
  })
  const lost = vi.fn()
  const found = { ...device, transport: transport.id, type: 'MOCK' } as const
  const connection = await transport.connect(found, lost)
  const answer = connection.exchange(Uint8Array.of(1))
  await vi.advanceTimersByTimeAsync(1000)
  listDevices.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await vi.advanceTimersByTimeAsync(4000)
  expect(await answer).toMatchObject({ data: { data: new Uint8Array() } })
  expect(lost).not.toHaveBeenCalled()

  listDevices.mockRejectedValue(new TypeError('Failed to fetch'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(lost).toHaveBeenCalledOnce()
})
