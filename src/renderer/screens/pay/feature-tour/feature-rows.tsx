import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

type Props = {
  /** Where the texts begin: those of a row stand under `<texts>.rows.<key>`. */
  texts: string
  rows: readonly { icon: Icon; key: string }[]
  testID?: string
}

/** What something is good for, point by point. */
export function FeatureRows({ texts, rows, testID }: Props) {
  const { t } = useTranslation()
  return (
    <ul className="flex flex-col gap-16 text-start">
      {rows.map(({ icon: Icon, key }) => (
        <li key={key} data-testid={testID && `${testID}-${key}`} className="flex gap-16">
          <Icon size={24} className="shrink-0" />
          <div className="flex flex-col gap-4">
            <h3 className="body-2-semi-bold">{t(`${texts}.rows.${key}.title`)}</h3>
            <p className="body-3 text-pretty text-muted">{t(`${texts}.rows.${key}.description`)}</p>
          </div>
        </li>
      ))}
    </ul>
  )
}
