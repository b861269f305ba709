import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Tag } from '#design/norva/media/tag.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const models: DeviceModelId[] = ['tavro', 'mirel', 'kyra', 'pelloA', 'pelloB', 'pelloC']

export function DeviceSelectionList({ onClick }: { onClick(modelId: DeviceModelId): void }) {
  const canBeKyra = useFeature('supportDeviceKyra').enabled
  const connected = useAppSelector(getCurrentDevice)
  const offered = models.filter(id => id !== 'kyra' || canBeKyra)
  return (
    <ul className="flex w-full justify-center">
      {offered.map((id, index) => (
        <DeviceSelectionCard
          key={id}
          modelId={id}
          label={getDeviceModel(id).productName.replace('\u00a0', ' ')}
          isFirst={index === 0}
          isLast={index === offered.length - 1}
          isConnected={connected?.modelId === id}
          onClick={() => onClick(id)}
        />
      ))}
    </ul>
  )
}

type CardProps = {
  modelId: DeviceModelId
  label: string
  isFirst: boolean
  isLast: boolean
  /** The user need not look for its name: the button shows at once. */
  isConnected: boolean
  onClick(): void
}

function DeviceSelectionCard(props: CardProps) {
  const { modelId, label, isFirst, isLast, isConnected, onClick } = props
  const { t } = useTranslation()
  return (
    <li
      className={cn(
        'group flex min-w-0 max-w-208 flex-1 flex-col items-center gap-16 border-y border-transparent px-8 py-40 transition-colors',
        'focus-within:border-muted-subtle focus-within:bg-muted-transparent hover:border-muted-subtle hover:bg-muted-transparent',
        isFirst ? 'rounded-s-lg border-s' : 'border-s',
        isLast && 'rounded-e-lg border-e',
      )}
    >
      <DeviceIllustration
        deviceId={modelId}
        size={120}
        style={{ width: '100%' }}
        className="transition-transform duration-150 ease-out group-focus-within:-translate-y-20 group-hover:-translate-y-20"
      />
      <span className="text-center body-1-semi-bold">{label}</span>
      <Tag
        size="sm"
        appearance="success"
        label={t('onboarding.screens.selectDevice.connected')}
        className={cn(!isConnected && 'invisible')}
      />
      <ActionButton
        size="sm"
        aria-label={t('onboarding.screens.selectDevice.selectDevice', {
          label: label.replaceAll('\u00a0', ' '),
        })}
        className={cn(
          !isConnected &&
            'opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100',
        )}
        onClick={onClick}
      >
        {t('onboarding.screens.selectDevice.selectLabel')}
      </ActionButton>
    </li>
  )
}
