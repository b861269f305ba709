import type { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { FirmwareNotRecognized } from '#core/errors/device-errors.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { MANAGER_CLIENT_VERSION, type ManagedDevice, toDeviceQuery } from './managed-device.ts'
import { ManagerServiceFailed } from './manager-errors.ts'
import {
  type CatalogueApp,
  catalogue,
  type FirmwareReport,
  type FirmwareUpdate,
  firmwareReport,
  type LanguagePackage,
  languagePackages,
  managerRoutes,
} from './manager-protocol.ts'

/** What the manager service knows about a device. */
export class ManagerApiClient {
  private readonly base: string
  private readonly clientVersion: string

  constructor(base = getEnv('MANAGER_API_BASE'), clientVersion = MANAGER_CLIENT_VERSION) {
    this.base = base
    this.clientVersion = clientVersion
  }

  /** In the service's order. Apps for developers come only in developer mode. */
  async listApps(device: ManagedDevice): Promise<CatalogueApp[]> {
    const { apps } = await this.ask(managerRoutes.apps, catalogue, device)
    return apps.filter(app => getEnv('MANAGER_DEV_MODE') || !app.isDeveloperTool)
  }

  getFirmware(device: ManagedDevice, salt?: string): Promise<FirmwareReport> {
    return this.ask(managerRoutes.firmware, firmwareReport, device, salt)
  }

  async listLanguagePackages(device: ManagedDevice): Promise<LanguagePackage[]> {
    return (await this.ask(managerRoutes.languages, languagePackages, device)).packages
  }

  private async ask<Shape extends z.ZodType>(
    route: string,
    shape: Shape,
    device: ManagedDevice,
    salt?: string,
  ): Promise<z.infer<Shape>> {
    const params = { ...toDeviceQuery(device, this.clientVersion), salt }
    const url = serviceUrl(this.base, route)
    // It is asked only for those who wait before their device, mostly after "Try again".
    tryPausedServices()
    const { data } = await network({ url, params }).catch(error => {
      if (!isHttpError(error) || error.status !== 404) throw error
      throw new FirmwareNotRecognized('not found entity', {}, { cause: error })
    })
    const answer = shape.safeParse(data)
    if (answer.success) return answer.data
    throw new ManagerServiceFailed(`Unexpected answer of ${route}`, {}, { cause: answer.error })
  }
}

/** Nothing when the device is up to date. The salt keeps a user in one share of a release. */
export async function getLatestFirmwareForDeviceInfo(
  device: ManagedDevice,
  salt?: string,
): Promise<FirmwareUpdate | null> {
  return (await new ManagerApiClient().getFirmware(device, salt)).update
}
