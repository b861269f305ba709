import { randomBytes } from 'node:crypto'
import { deflateRawSync, deflateSync, gzipSync } from 'node:zlib'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { from, lastValueFrom, type Observable, tap, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { DEVICE_LANGUAGE_IDS } from '#core/device-models/device-languages.ts'
import { readHex } from '#core/encoding/hex.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { DmkTransportAdapter } from '../device-access/kit-adapter.ts'
import { getDeviceInfo } from '../device-access/os-requests.ts'
import { withDevice } from '../device-access/with-device.ts'
import { getLatestFirmwareForDeviceInfo } from '../manager/manager-api.ts'
import {
  type AppDataBackup,
  isAppDataBackup,
  readAppData,
  writeAppData,
} from './app-data-backup.ts'
import { repairDevice } from './device-repair.ts'
import { installAppRestoringData, uninstallAppKeepingData } from './keep-app-data.ts'
import { getAvailableLanguagesDevice, installDeviceLanguage } from './language-pack.ts'
import { loadImageTask } from './load-picture.ts'
import { getCustomImageSize, removePicture } from './lock-screen-picture.ts'
import { unpackPicture } from './picture-container.ts'
import { updateFirmware } from './update-firmware.ts'

let bench: SandboxWithKit
const approve = { answers: { answer: 'approve', after: 0 } } as const
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ ...approve, firmware: '2.2.0' })
})
afterEach(() => bench.stop())

const onDevice = <Value>(job: (transport: DmkTransportAdapter) => Promise<Value>) =>
  lastValueFrom(withDevice('')(transport => from(job(transport))))

const question = () => bench.device.screen().question?.title

const listen = <Event>(events: Observable<Event>) => lastValueFrom(events.pipe(toArray()))

/** Without repetitions in a row. */
function typesOf(events: { type: string }[]): string[] {
  const types = events.map(({ type }) => type)
  return types.filter((type, index) => type !== types[index - 1])
}

const uint = (value: number, length: number) =>
  Uint8Array.from({ length }, (_, index) => (value >>> (8 * (length - 1 - index))) & 0xff)

/** As a picture is sent: 4 bits for each pixel, in slices that are compressed one by one. */
function packPicture(pixels: Uint8Array, compress: (slice: Uint8Array) => Uint8Array): Uint8Array {
  const slices = splitInChunks(pixels, 2048).map(({ chunkedData }) => compress(chunkedData))
  const body = slices.flatMap(slice => [...uint(slice.length, 2).reverse(), ...slice])
  return Uint8Array.of(0, 0, 0, 0, 0x21, ...uint(body.length, 3).reverse(), ...body)
}

/** Puts a picture on the device and gives its pixels. */
async function loadPicture(): Promise<string> {
  const hexImage = bytesToHex(randomBytes(128_000))
  const request = { hexImage, padImage: false, deviceModelId: 'tavro' } as const
  await listen(loadImageTask({ deviceId: '', ...request }))
  return hexImage
}

async function findUpdate() {
  const update = await getLatestFirmwareForDeviceInfo(await onDevice(getDeviceInfo))
  if (!update) throw new Error('no update')
  return update
}

test.each([
  ['zlib', deflateSync],
  ['bare', deflateRawSync],
  ['gzip', gzipSync],
])('unpacks a picture of %s slices', async (_format, compress) => {
  const pixels = randomBytes(5000)
  expect(await unpackPicture(packPicture(pixels, compress))).toBe(bytesToHex(pixels))
})

const readEthereumData = () => onDevice(transport => readAppData(transport, 'Ethereum'))

/** Storage, and an app that has something to remember. */
async function useEthereumOnce() {
  const stored = new Map<string, AppDataBackup>()
  await bench.device.exchange(
    Uint8Array.of(0xe0, 0xd8, 0, 0, 8, ...new TextEncoder().encode('Ethereum')),
  )
  await bench.device.exchange(Uint8Array.of(0xb0, 0xa7, 0, 0, 0))
  const storage = {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: AppDataBackup) => void stored.set(key, value),
    removeItem: (key: string) => void stored.delete(key),
  }
  return { stored, storage, data: await readEthereumData() }
}

test('an update goes through both restarts, and what it takes away can come back', async () => {
  bench.device.configure({ model: 'tavro' })
  const picture = await loadPicture()
  const { storage, data } = await useEthereumOnce()
  const firmware = await findUpdate()
  const appData = { apps: ['Ethereum'], storage }
  const events = await listen(updateFirmware({ deviceId: '', firmware, appData }))
  expect(typesOf(events)).toEqual([
    'saving-picture',
    'picture-saved',
    'device-permission-requested',
    'device-permission-granted',
    'firmware-shown',
    'device-permission-granted',
    'transfer',
    'restarting',
    'transfer',
    'restarting',
    'updated',
  ])
  expect(events).toContainEqual({ type: 'picture-saved', picture })
  expect(events.at(-1)).toMatchObject({ deviceInfo: { version: firmware.final.name } })
  expect(await onDevice(getCustomImageSize)).toBe(0)

  const device = await onDevice(getDeviceInfo)
  await listen(
    withDevice('')(transport =>
      installAppRestoringData({ transport, device }, 'Ethereum', storage),
    ),
  )
  expect(data?.appDataInfo.hasData).toBe(true)
  expect(await readEthereumData()).toEqual(data)
})

test('an update takes nothing from the device that could not be saved before', async () => {
  bench.device.configure({ model: 'tavro' })
  const picture = await loadPicture()
  const firmware = await findUpdate()
  const onSave = async (saved: string) => {
    throw new Error(saved === picture ? 'the disk is full' : 'another picture')
  }
  await expect(listen(updateFirmware({ deviceId: '', firmware, onSave }))).rejects.toThrow('full')
  expect(await onDevice(getCustomImageSize)).toBeGreaterThan(0)
})

test('an update that the user refuses or interrupts can start again', async () => {
  const firmware = await findUpdate()
  const update = () => listen(updateFirmware({ deviceId: '', firmware }))

  bench.device.lock()
  await expect(update()).rejects.toMatchObject({ name: 'LockedDeviceError' })
  bench.device.unlock()
  bench.device.configure({ answers: 'buttons' })
  const refused = update()
  await expect.poll(question).toBe('Allow manager')
  bench.device.approve()
  await expect.poll(question).toBe('Install firmware')
  bench.device.refuse()
  await expect(refused).rejects.toMatchObject({ name: 'UserRefusedFirmwareUpdate' })

  bench.device.configure({ ...approve, mode: 'installer' })
  const interrupted = updateFirmware({ deviceId: '', firmware }).pipe(
    tap(({ type }) => type === 'transfer' && bench.device.unplug()),
  )
  await expect(listen(interrupted)).rejects.toMatchObject({
    name: 'DisconnectedDeviceDuringOperation',
  })
  bench.device.plug()
  expect(typesOf(await update())).toEqual(['transfer', 'restarting', 'updated'])
})

test('a device that hangs in its bootloader is repaired, and a healthy one left alone', async () => {
  bench.device.configure({ mode: 'bootloader' })
  expect((await listen(repairDevice(''))).at(-1)?.progress).toBeGreaterThan(0)
  expect(await onDevice(getDeviceInfo)).toMatchObject({ isBootloader: false })
  expect(await listen(repairDevice(''))).toEqual([])
})

test('the device learns a language when its user agrees', async () => {
  const device = await onDevice(getDeviceInfo)
  expect(await getAvailableLanguagesDevice(device)).toEqual(
    expect.arrayContaining(['french', 'english']),
  )
  await listen(installDeviceLanguage('french'))
  expect(await onDevice(getDeviceInfo)).toMatchObject({ languageId: DEVICE_LANGUAGE_IDS.french })
  bench.device.configure({ answers: { answer: 'refuse', after: 0 } })
  await expect(listen(installDeviceLanguage('german'))).rejects.toMatchObject({
    name: 'LanguageInstallRefusedOnDevice',
  })
})

test('the lock-screen picture is removed when there is one', async () => {
  bench.device.configure({ model: 'tavro' })
  await loadPicture()
  expect(await onDevice(getCustomImageSize)).toBeGreaterThan(9)
  const removal = removePicture({ deviceId: '' })
  expect(typesOf(await listen(removal))).toEqual(['removeImagePermissionRequested', 'imageRemoved'])
  await expect(listen(removal)).rejects.toMatchObject({ name: 'ImageDoesNotExistOnDevice' })
})

test('the data of a removed app waits for its return, and a wrong copy is refused', async () => {
  const { storage, stored, data } = await useEthereumOnce()
  const device = await onDevice(getDeviceInfo)
  const run = (step: typeof uninstallAppKeepingData) =>
    listen(withDevice('')(transport => step({ transport, device }, 'Ethereum', storage)))

  await run(uninstallAppKeepingData)
  const [[key, backup] = []] = stored
  if (!key || !backup) throw new Error('nothing saved')
  expect(isAppDataBackup(JSON.parse(JSON.stringify(backup)))).toBe(true)
  stored.set(key, { ...backup, appData: `00${backup.appData}` })
  await expect(run(installAppRestoringData)).rejects.toMatchObject({ name: 'BackupAppDataError' })
  expect(stored.size).toBe(0)
  stored.set(key, backup)
  await run(installAppRestoringData)
  expect(await readEthereumData()).toEqual(data)
  const older = '00'.repeat(600)
  stored.set(key, { ...backup, appData: older })
  await run(installAppRestoringData)
  expect(await readEthereumData()).toEqual(data)
})

test('two devices of one model each get back what their own app remembered', async () => {
  const { storage, stored, data } = await useEthereumOnce()
  const device = await onDevice(getDeviceInfo)
  if (!data) throw new Error('nothing to keep')
  const remove = () =>
    listen(
      withDevice('')(transport =>
        uninstallAppKeepingData({ transport, device }, 'Ethereum', storage),
      ),
    )
  const installWith = async (wanted: string) => {
    const chooseData = async (copies: AppDataBackup[]) =>
      copies.find(({ appData }) => appData === wanted)
    const install = withDevice('')(transport =>
      installAppRestoringData({ transport, device, chooseData }, 'Ethereum', storage),
    )
    await listen(install)
    return (await readEthereumData())?.appData
  }
  await remove()

  const appData = '07'.repeat(300)
  const hash = bytesToHex(sha256(readHex(appData) ?? new Uint8Array()))
  const appDataInfo = { ...data.appDataInfo, size: 300, hash }
  await installWith('none')
  await onDevice(transport => writeAppData(transport, 'Ethereum', { appData, appDataInfo }))
  await remove()
  expect(await installWith(data.appData)).toBe(data.appData)
  await remove()
  expect(await installWith(appData)).toBe(appData)
  expect([...stored.values()].map(copy => copy.appData)).toEqual([data.appData, appData])
})

test('asks whether the data of long ago belongs to this device', async () => {
  const { storage, stored } = await useEthereumOnce()
  const device = await onDevice(getDeviceInfo)
  await listen(
    withDevice('')(transport =>
      uninstallAppKeepingData({ transport, device }, 'Ethereum', storage),
    ),
  )
  const [[key, backup] = []] = stored
  if (!key || !backup) throw new Error('nothing saved')
  const isAsked = async (keptAt: number | undefined) => {
    let offered = 0
    const chooseData = async (copies: AppDataBackup[]) => {
      offered = copies.length
      return undefined
    }
    stored.set(key, { ...backup, keptAt })
    await listen(
      withDevice('')(transport =>
        installAppRestoringData({ transport, device, chooseData }, 'Ethereum', storage),
      ),
    )
    return offered === 1
  }
  const HOUR = 3_600_000
  expect(await isAsked(undefined)).toBe(true)
  expect(await isAsked(Date.now() - 25 * HOUR)).toBe(true)
  expect(await isAsked(Date.now() - 23 * HOUR)).toBe(false)
})
