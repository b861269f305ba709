import { type ComponentProps, useRef } from 'react'
import { Transition, TransitionGroup } from 'react-transition-group'
import { ownValue } from '#core/collections/own-value.ts'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { getContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import type { AppStorageDistribution } from '#device/manager/app-storage.ts'
import { ByteSize } from '../pieces/byte-size.tsx'

type Props = Pick<AppManagerState, 'installQueue' | 'uninstallQueue'> & {
  deviceInfo: Pick<DeviceInfo, 'version'>
  deviceModel: DeviceModel
  distribution: AppStorageDistribution
  isIncomplete?: boolean
}

/** Of apps without a currency. */
const appColors: Record<string, string> = {
  Exchange: '#7c5cff',
  'Recovery Key Updater': '#e0a100',
  'Security Key': '#2f9e6e',
}
const OTHER = '#8a8a8a'
const timing = { appear: 333, enter: 333, exit: 1200 }

/** What each app takes of the room for apps. */
export function DeviceStorageBar(props: Props) {
  const { distribution, isIncomplete, installQueue, uninstallQueue, deviceModel } = props
  if (isIncomplete) return null
  return (
    <div className="flex h-24 overflow-hidden rounded-sm bg-disabled-strong">
      <TransitionGroup component={null}>
        {distribution.apps.map(app => (
          <AppBlock
            key={app.name}
            timeout={timing}
            app={app}
            share={app.blocks / distribution.appsSpaceBlocks}
            isBusy={[...installQueue, ...uninstallQueue].includes(app.name)}
            deviceModel={deviceModel}
            firmwareVersion={props.deviceInfo.version}
          />
        ))}
      </TransitionGroup>
    </div>
  )
}

type BlockProps = Omit<ComponentProps<typeof ByteSize>, 'value'> & {
  timeout: typeof timing
  app: AppStorageDistribution['apps'][number]
  share: number
  isBusy: boolean
}

/** The group around it adds what the transition needs. */
function AppBlock(props: BlockProps) {
  const { app, share, isBusy, deviceModel, firmwareVersion, ...transition } = props
  const block = useRef<HTMLDivElement>(null)
  const background = useTheme().colors.background.card
  const currencyColor = app.currency && getContrastedCurrencyColor(app.currency, background)
  return (
    <Transition {...transition} appear nodeRef={block}>
      {phase => {
        const isThere = phase === 'entering' || phase === 'entered'
        return (
          <div
            ref={block}
            className={cn(
              'h-full border-e border-base-inverted transition-[width]',
              isBusy && 'animate-pulse',
            )}
            style={{
              width: isThere ? `${100 * share}%` : 0,
              background: ownValue(appColors, app.name) ?? currencyColor ?? OTHER,
              transitionDuration: `${isThere ? timing.enter : timing.exit}ms`,
            }}
          >
            <Tooltip
              hideOnClick={false}
              containerStyle={{ display: 'flex', height: '100%' }}
              content={
                <>
                  {app.name}
                  <br />
                  <ByteSize
                    value={app.bytes}
                    deviceModel={deviceModel}
                    firmwareVersion={firmwareVersion}
                  />
                </>
              }
            />
          </div>
        )
      }}
    </Transition>
  )
}
