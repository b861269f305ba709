import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ButtonRow } from './button-row.tsx'

type Props = { title: string; desc: ReactNode; to: string; button?: string }

/** A row that leads to a page. */
export function PageRow({ to, ...row }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return <ButtonRow button={t('settings.developer.open')} {...row} onClick={() => navigate(to)} />
}
