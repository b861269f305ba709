import type { ComponentType, ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export type EntryViewProps = { onPress(): void }
export type EntryView = ComponentType<EntryViewProps>

type EntryPointCardProps = EntryViewProps & {
  icon: ReactNode
  titleKey: string
  descriptionKey: string
  ctaKey: string
  renderButton(cta: string, onPress: () => void): ReactNode
  iconContainerStyle?: string
}

/** What the sync does, and the way into it. */
export function EntryPointCard(props: EntryPointCardProps) {
  const { icon, titleKey, descriptionKey, ctaKey, onPress, renderButton } = props
  const { t } = useTranslation()
  return (
    <div className="flex w-full items-center gap-16 rounded-md bg-surface p-16">
      <div className={cn('relative shrink-0', props.iconContainerStyle)}>
        {icon}
        <span className="absolute right-0 bottom-0 size-12 rounded-full border-2 border-base-inverted bg-error-strong" />
      </div>
      <div className="flex min-w-0 grow flex-col gap-4">
        <span className="body-1-semi-bold text-base">{t(titleKey)}</span>
        <span className="body-3 text-muted">{t(descriptionKey)}</span>
      </div>
      {renderButton(t(ctaKey), onPress)}
    </div>
  )
}

const outlined = (cta: string, onPress: () => void) => (
  <ActionButton size="sm" appearance="gray" onClick={onPress}>
    {cta}
  </ActionButton>
)
const main = (cta: string, onPress: () => void) => (
  <ActionButton size="sm" onClick={onPress}>
    {cta}
  </ActionButton>
)

const makeCard =
  (place: string, renderButton: EntryPointCardProps['renderButton']): EntryView =>
  ({ onPress }) => (
    <EntryPointCard
      icon={<Spot icon={Refresh} size={48} />}
      titleKey={`walletSync.${place}.title`}
      descriptionKey={`walletSync.${place}.description`}
      ctaKey={`walletSync.${place}.cta`}
      onPress={onPress}
      renderButton={renderButton}
    />
  )

export const ManagerEntryCard = makeCard('entryPoints.manager', outlined)
export const SettingsEntryRow = makeCard('entryPoints.settings', main)
export const PostOnboardingEntryCard = makeCard('entryPoints.postOnboarding', main)
export const WalletSyncBanner = makeCard('banner', outlined)

export function AccountsEntryButton({ onPress }: EntryViewProps) {
  const { t } = useTranslation()
  return (
    <ActionButton size="sm" appearance="gray" icon={Refresh} onClick={onPress}>
      {t('walletSync.entryPoints.accounts.title')}
    </ActionButton>
  )
}

const makeWideButton =
  (place: string): EntryView =>
  ({ onPress }) => {
    const { t } = useTranslation()
    return (
      <ActionButton size="lg" isFull onClick={onPress}>
        {t(`walletSync.entryPoints.${place}.cta`)}
      </ActionButton>
    )
  }

export const OnboardingEntryButton = makeWideButton('onboarding')
export const SendFlowEntryButton = makeWideButton('sendFlow')
