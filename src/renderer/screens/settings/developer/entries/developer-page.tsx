import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ArrowLeft } from '#design/norva/icons/icon-set.tsx'

type Props = { title: string; 'data-testid'?: string; children: ReactNode }

/** A page below the developer tab, with the way back to it. */
export function DeveloperPage({ title, children, ...attributes }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <div className="flex flex-col gap-24 p-16 text-base" {...attributes}>
      <header className="flex items-center gap-8">
        <IconButton
          icon={ArrowLeft}
          size="sm"
          appearance="no-background"
          aria-label={t('common.back')}
          onClick={() => navigate('/settings/developer')}
        />
        <h2 className="heading-4-semi-bold">{title}</h2>
      </header>
      {children}
    </div>
  )
}
