import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { DEVICE_LANGUAGE_IDS } from '#core/device-models/device-languages.ts'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import type { AppCatalogueEntry } from './app-catalogue.ts'

type StoredApp = { name: string; blocks: number }

export type AppStorageDistribution = {
  totalBlocks: number
  totalBytes: number
  osBlocks: number
  osBytes: number
  apps: (StoredApp & { currency?: CryptoCurrency; bytes: number })[]
  /** What apps can have once the system, the language and the picture have their part. */
  appsSpaceBlocks: number
  appsSpaceBytes: number
  totalAppsBlocks: number
  totalAppsBytes: number
  customImageBlocks: number
  languagePackBlocks: number
  freeSpaceBlocks: number
  freeSpaceBytes: number
  shouldWarnMemory: boolean
}

type StorageFacts = {
  deviceInfo: { version: string; languageId?: number }
  deviceModel: DeviceModel
  installed: StoredApp[]
  appByName: Record<string, Pick<AppCatalogueEntry, 'currencyId'>>
  firmwareBytes: number
  languagePackBytes?: number
  customImageBlocks?: number
}

const LITTLE_SPACE = 0.1

export function distributeAppStorage(facts: StorageFacts): AppStorageDistribution {
  const { deviceInfo, deviceModel, installed, appByName, customImageBlocks = 0 } = facts
  const blockSize = deviceModel.getBlockSize(deviceInfo.version)
  const blocksFor = (bytes: number) => Math.ceil(bytes / blockSize)
  const inBytes = (blocks: number) => blocks * blockSize
  // English is part of the system.
  const hasLanguagePack = (deviceInfo.languageId ?? 0) !== DEVICE_LANGUAGE_IDS.english

  const totalBlocks = Math.floor(deviceModel.memorySize / blockSize)
  const osBlocks = blocksFor(facts.firmwareBytes)
  const languagePackBlocks = hasLanguagePack ? blocksFor(facts.languagePackBytes ?? 0) : 0
  const appsSpaceBlocks = totalBlocks - osBlocks - languagePackBlocks - customImageBlocks
  const totalAppsBlocks = installed.reduce((sum, { blocks }) => sum + blocks, 0)
  const freeSpaceBlocks = Math.max(0, appsSpaceBlocks - totalAppsBlocks)

  return {
    totalBlocks,
    totalBytes: inBytes(totalBlocks),
    osBlocks,
    osBytes: inBytes(osBlocks),
    apps: installed
      .map(({ name, blocks }) => ({
        name,
        blocks,
        bytes: inBytes(blocks),
        currency: findCryptoCurrencyById(appByName[name]?.currencyId ?? ''),
      }))
      .toSorted((a, b) => b.blocks - a.blocks),
    appsSpaceBlocks,
    appsSpaceBytes: inBytes(appsSpaceBlocks),
    totalAppsBlocks,
    totalAppsBytes: inBytes(totalAppsBlocks),
    customImageBlocks,
    languagePackBlocks,
    freeSpaceBlocks,
    freeSpaceBytes: inBytes(freeSpaceBlocks),
    shouldWarnMemory: freeSpaceBlocks / appsSpaceBlocks < LITTLE_SPACE,
  }
}
