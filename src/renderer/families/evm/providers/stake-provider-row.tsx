import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { UiIcon } from '#design/older/kit/elements/ui-icon.tsx'
import { ProviderIcon } from '#design/wallet/indicators/provider-icon.tsx'
import type { StakeProvider } from './use-stake-providers.ts'

type Props = { provider: StakeProvider; onClick(): void }

export function StakeProviderRow({ provider, onClick }: Props) {
  const { t } = useTranslation()
  const { id, name, icon, rewardsStrategy } = provider
  return (
    <button
      type="button"
      data-testid={`stake-provider-container-${id}`}
      onClick={onClick}
      className="flex w-full cursor-pointer items-center gap-12 rounded-md p-12 text-start outline-focus hover:bg-muted-hover focus-visible:outline-2"
    >
      <span className="flex w-56 shrink-0 justify-center">
        <StakeProviderIcon icon={icon} />
      </span>
      <span className="flex min-w-0 grow flex-col gap-4">
        <span className="body-2-semi-bold text-base">
          {t(`ethereum.stake.provider.${id}.title`, { defaultValue: name })}
        </span>
        <span className="body-3 text-muted">{useRequirement(provider)}</span>
      </span>
      {rewardsStrategy && (
        <span className="text-end body-3 text-muted">
          {t(`ethereum.stake.rewardsStrategy.${rewardsStrategy}`, { defaultValue: '' })}
        </span>
      )}
    </button>
  )
}

function useRequirement({ lst, min }: StakeProvider): string {
  const { t } = useTranslation()
  if (lst) return t('ethereum.stake.lst')
  return min ? t('ethereum.stake.requiredMinimum', { min }) : t('ethereum.stake.noMinimum')
}

export function StakeProviderIcon({ icon = '' }: Pick<StakeProvider, 'icon'>) {
  const [name = '', kind] = icon.split(':')
  if (!name) return null
  if (kind === undefined)
    return (
      <span className="flex size-40 items-center justify-center rounded-full bg-muted">
        <UiIcon name={name} size={14} />
      </span>
    )
  if (kind === 'provider') return <ProviderIcon name={name} size="M" />
  if (kind !== 'crypto') return null
  const currency = findCryptoCurrencyById(name)
  return (
    <CryptoIcon
      size={56}
      talisoId={currency?.id ?? name.trim().toLowerCase()}
      ticker={currency?.ticker ?? name}
    />
  )
}
