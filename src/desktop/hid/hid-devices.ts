import type { Device, HIDAsync } from 'node-hid'

export type HidDeviceFacts = { id: string; productId: number; productName: string }

type NodeHid = {
  devicesAsync(): Promise<Device[]>
  HIDAsync: { open(path: string): Promise<HIDAsync> }
}
type Send = (channel: string, ...args: unknown[]) => void

const pollingInterval = 500 // ms: the library does not tell when a device comes or goes

// Keyboards and security keys stay out of the page's reach, as in the browser's own WebHID.
const firstVendorUsagePage = 0xff00

export type HidDevices = {
  handle(channel: string, args: unknown[]): Promise<unknown>
  stop(): Promise<void>
}

/** The devices behind the page's `navigator.hid`: those of the given makers and no others. */
export function createHidDevices(
  vendorIds: number[],
  send: Send,
  loadLibrary: () => Promise<NodeHid> = loadNodeHid,
): HidDevices {
  const opened = new Map<string, HIDAsync>()
  let known: HidDeviceFacts[] = []
  let polling: NodeJS.Timeout | undefined
  let running: Promise<void> | undefined

  const list = async () => {
    const { devicesAsync } = await loadLibrary()
    return (await devicesAsync()).flatMap(device => describeDevice(device, vendorIds))
  }

  const look = async () => {
    const found = await list()
    const isIn = (devices: HidDeviceFacts[], { id }: HidDeviceFacts) =>
      devices.some(d => d.id === id)
    const gone = known.filter(device => !isIn(found, device))
    const added = found.filter(device => !isIn(known, device))
    for (const { id } of gone) await lose(id)
    known = found
    for (const device of added) send('hid:connected', device)
  }

  // A slow look from before would take a device that has just been opened for one that is gone.
  const poll = () => {
    running ??= look().finally(() => {
      running = undefined
    })
    return running
  }

  const startPolling = () => {
    polling ??= setInterval(() => poll().catch(console.error), pollingInterval)
  }

  const open = async (id: string) => {
    if (opened.has(id)) return
    if (!known.some(device => device.id === id)) throw new Error('HID device not found')
    const { HIDAsync } = await loadLibrary()
    const device = await HIDAsync.open(id)
    opened.set(id, device)
    device.on('data', (bytes: Buffer) => send('hid:input', id, [...bytes]))
    // Reading fails when the device is unplugged. It may be back, at the same path, before a poll.
    device.on('error', () => lose(id))
  }

  const lose = async (id: string) => {
    if (!known.some(device => device.id === id)) return
    known = known.filter(device => device.id !== id)
    await close(id)
    send('hid:disconnected', id)
  }

  const close = async (id: string) => {
    const device = opened.get(id)
    opened.delete(id)
    // A device that is unplugged cannot be closed properly.
    await device?.close().catch(() => undefined)
  }

  const calls: Record<string, (...args: never[]) => unknown> = {
    'hid:list': async () => {
      // Whoever else waits for a device hears of it, too.
      await poll()
      startPolling()
      return known
    },
    'hid:open': open,
    'hid:close': close,
    'hid:send': async (id: string, report: number[]) => {
      const device = opened.get(id)
      if (!device) throw new Error('HID device is not open')
      await device.write(report)
    },
  }

  return {
    handle: async (channel, args) => calls[channel]?.(...(args as never[])),
    stop: async () => {
      clearInterval(polling)
      await Promise.all([...opened.keys()].map(close))
    },
  }
}

function describeDevice(device: Device, vendorIds: number[]): HidDeviceFacts[] {
  const { path, vendorId, productId, product = '', usagePage = 0 } = device
  if (!path || !vendorIds.includes(vendorId) || usagePage < firstVendorUsagePage) return []
  return [{ id: path, productId, productName: product }]
}

async function loadNodeHid(): Promise<NodeHid> {
  const library = await import('node-hid')
  return library.default ?? library
}
