import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { CardButton } from '#design/norva/controls/card-button.tsx'
import { Picture } from '#design/norva/icons/icon-set.tsx'
import { useNftEntryPoints } from './use-nft-entry-points.ts'

export function AccountNftEntryPoint({ account }: { account: Account }) {
  const { t } = useTranslation()
  const entryPoints = useNftEntryPoints({ accountId: account.id, currencyId: account.currency.id })
  if (entryPoints.length === 0) return null
  return (
    <div className="flex gap-12">
      {entryPoints.map(({ id, open }) => (
        <CardButton key={id} icon={Picture} title={t(`account.nft.${id}`)} onClick={open} />
      ))}
    </div>
  )
}
