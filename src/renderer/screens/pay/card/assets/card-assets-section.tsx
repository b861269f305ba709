import { lazy, Suspense } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Coins, Warning } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Subheader,
  SubheaderInfo,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { CardAssetDetailsDialog } from './card-asset-details-dialog.tsx'
import { CardAssetRow } from './card-asset-row.tsx'
import { CardAssetWithdrawDialog } from './card-asset-withdraw-dialog.tsx'
import type { CardAssetsModel } from './use-card-assets.ts'

const CardAssetsManageDialog = lazy(() => import('./card-assets-manage-dialog.tsx'))

/** The coins that pay, in their order. */
export function CardAssetsSection(model: CardAssetsModel) {
  const { t } = useTranslation()
  const title = t('payTab.card.assets.title')
  return (
    <section aria-label={title} data-testid="card-assets" className="flex flex-col gap-8">
      <Subheader className="flex-row items-center justify-between gap-16">
        <SubheaderRow>
          <SubheaderTitle>{title}</SubheaderTitle>
          <KitTooltip>
            <KitTooltipTrigger>
              <SubheaderInfo aria-label={t('payTab.card.assets.info')} />
            </KitTooltipTrigger>
            <KitTooltipContent>{t('payTab.card.assets.info')}</KitTooltipContent>
          </KitTooltip>
        </SubheaderRow>
        {model.status === 'ready' && (
          <Link
            appearance="accent"
            size="sm"
            underline={false}
            onClick={() => model.openDialog('manage')}
          >
            {t('payTab.card.assets.manage')}
          </Link>
        )}
      </Subheader>
      <CardAssetsList {...model} />
      <CardAssetDetailsDialog {...model} />
      <CardAssetWithdrawDialog {...model} />
      {model.dialog === 'manage' && (
        <Suspense>
          <CardAssetsManageDialog {...model} />
        </Suspense>
      )}
    </section>
  )
}

function CardAssetsList({ status, wallets, openDetails, retry }: CardAssetsModel) {
  const addAsset = useOpenHostedPage('wallets')
  if (status === 'loading')
    return (
      <div data-testid="card-assets-loading-state" aria-busy="true">
        {['1', '2', '3'].map(key => (
          <Skeleton key={key} component="list-item" />
        ))}
      </div>
    )
  if (status === 'error') return <CardAssetsStateView variant="error" act={retry} />
  if (status === 'empty') return <CardAssetsStateView variant="empty" act={addAsset} />
  return (
    <div>
      {wallets.map(wallet => (
        <CardAssetRow key={wallet.id} wallet={wallet} onClick={() => openDetails(wallet)} />
      ))}
    </div>
  )
}

type StateProps = { variant: 'error' | 'empty'; act: (() => void) | undefined }

function CardAssetsStateView({ variant, act }: StateProps) {
  const { t } = useTranslation()
  const texts = `payTab.card.assets.${variant}`
  const testId = `card-assets-${variant}-state`
  return (
    <div data-testid={testId} className="flex flex-col items-center gap-16 py-16 text-center">
      <Spot
        size={72}
        {...(variant === 'error' ? { appearance: 'error', icon: Warning } : { icon: Coins })}
      />
      <div className="flex flex-col gap-4">
        <p className="body-1-semi-bold">{t(`${texts}.title`)}</p>
        <p className="body-2 text-balance text-muted">{t(`${texts}.description`)}</p>
      </div>
      {act && (
        <ActionButton size="sm" appearance="gray" data-testid={`${testId}-cta`} onClick={act}>
          {t(`${texts}.cta`)}
        </ActionButton>
      )}
    </div>
  )
}
