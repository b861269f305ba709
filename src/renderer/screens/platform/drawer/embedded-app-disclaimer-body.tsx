import { useTranslation } from '#core/display/use-translation.ts'
import { Information, Link, TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { LogoTile } from '#design/older/text-pieces/logo-tile.tsx'
import { PlatformAppIcon } from '#design/wallet/currency/platform-app-icon.tsx'

type Props = { manifest: { name: string; icon?: string | null } }

/** What the user should know before an embedded app opens for the first time. */
export function EmbeddedAppDisclaimerBody({ manifest: { name, icon } }: Props) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col items-center gap-24 p-24 text-center">
      <div className="flex items-center gap-12 text-muted">
        <LogoTile width="48px" height="48px" icon={<TalisoLogo size={24} />} />
        <Link size={20} />
        <PlatformAppIcon size={48} name={name} icon={icon} />
      </div>
      <div className="flex flex-col gap-8">
        <h2 className="heading-4-semi-bold text-base">{t('platform.disclaimer.title')}</h2>
        <p className="body-2 text-muted">{t('platform.disclaimer.description')}</p>
      </div>
      <p className="flex items-start gap-8 rounded-md bg-muted-transparent p-12 text-start body-3 text-muted">
        <Information size={20} />
        {t('platform.disclaimer.legalAdvice')}
      </p>
    </div>
  )
}
