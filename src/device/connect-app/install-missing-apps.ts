import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { DeviceInfo } from '../device-access/os-requests.ts'
import { withDependencies } from '../manager/app-catalogue.ts'
import { installAppStep } from '../manager/install-app.ts'
import { ManagerApiClient } from '../manager/manager-api.ts'
import type { ChannelTaskResult } from '../manager/manager-protocol.ts'
import { runOnSecureChannel } from '../manager/secure-channel.ts'
import type { AppCommandParams } from './app-request.ts'
import type { ConnectAppEvent } from './connect-app-event.ts'
import type { DeviceJobTools, DeviceStepTools } from './device-job.ts'
import { AppNotInstalled } from './open-app.ts'

type InstallRules = Pick<AppCommandParams, 'skipAppInstallIfNotFound' | 'allowPartialDependencies'>

/** Installs what is not there, each app after those that it needs. The dashboard must be open. */
export async function installMissingApps(
  tools: DeviceJobTools<ConnectAppEvent>,
  device: DeviceInfo,
  wanted: string[],
  { skipAppInstallIfNotFound, allowPartialDependencies }: InstallRules,
): Promise<void> {
  const { apps: installed } = await listInstalledApps(tools, device)
  tools.emit({
    type: 'listed-apps',
    installedAppVersions: installed.map(({ name, version }) => ({ name, version })),
  })
  const isMissing = (app: string) => !installed.some(({ name }) => name === app)
  const appNames = wanted.filter(isMissing)
  if (appNames.length === 0) return
  if (skipAppInstallIfNotFound) throw new AppNotInstalled(undefined, { appNames })

  const catalogue = await new ManagerApiClient().listApps(device)
  const appByName = Object.fromEntries(catalogue.map(app => [app.name, app]))
  const place = {
    transport: tools.transport,
    device,
    onAllowRequested: () => tools.emit({ type: 'device-permission-requested' }),
  }
  const inOrder = new Set(appNames.flatMap(app => withDependencies(app, appByName)))
  for (const appName of [...inOrder].filter(isMissing)) {
    const report = (progress: number) => tools.emit({ type: 'installing-app', appName, progress })
    report(0)
    try {
      await tools.follow(installAppStep(place, appName), report)
    } catch (error) {
      if (!allowPartialDependencies || !isErrorNamed(error, 'NoSuchAppOnProvider')) throw error
    }
  }
}

export async function listInstalledApps(
  { transport, emit, follow }: DeviceStepTools,
  device: DeviceInfo,
): Promise<ChannelTaskResult<'list-apps'>> {
  const channel = runOnSecureChannel({ task: 'list-apps', input: {}, device, transport })
  const last = await follow(channel, event => {
    if (event.type !== 'progress' && event.type !== 'result') emit(event)
  })
  return last.type === 'result' ? last.result : { apps: [] }
}
