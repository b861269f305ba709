import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import type { ModularDrawerConfiguration } from '#renderer/screens/asset-picker/opening/picker-configuration.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { ChoiceField } from '../entries/choice-field.tsx'
import { LinkedSection } from '../entries/linked-section.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <LinkedSection title={t('settings.developer.modularDrawerDevTool.title')} Panel={PickerPanel} />
  )
}

const places = {
  'Assets, left': ['undefined', 'apy', 'marketTrend'],
  'Assets, right': ['undefined', 'balance', 'marketTrend'],
  'Networks, left': ['undefined', 'numberOfAccounts', 'numberOfAccountsAndApy'],
  'Networks, right': ['undefined', 'balance'],
} as const
type Place = keyof typeof places
type Choices = { [Name in Place]: (typeof places)[Name][number] }

const source = { location: 'debug' }

function PickerPanel({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const { openAssetFlow } = useOpenAssetFlow(source, 'debug')
  const [chosen, setChosen] = useState<unknown>()
  const [choices, setChoices] = useState<Choices>({
    'Assets, left': 'undefined',
    'Assets, right': 'balance',
    'Networks, left': 'numberOfAccounts',
    'Networks, right': 'undefined',
  })
  const drawerConfiguration: ModularDrawerConfiguration = {
    assets: { leftElement: choices['Assets, left'], rightElement: choices['Assets, right'] },
    networks: { leftElement: choices['Networks, left'], rightElement: choices['Networks, right'] },
  }
  return (
    <div className="flex flex-col gap-12">
      {t('settings.developer.modularDrawerDevTool.description')}
      {expanded && (
        <>
          {(Object.keys(places) as Place[]).map(place => (
            <ChoiceField
              key={place}
              label={place}
              choices={places[place]}
              value={choices[place]}
              onChange={choice => setChoices({ ...choices, [place]: choice })}
            />
          ))}
          <div className="flex gap-8">
            <ActionButton
              size="sm"
              appearance="accent"
              onClick={() =>
                openAssetAndAccount({
                  drawerConfiguration,
                  flow: 'debug',
                  onSuccess: ({ id }, parent) => setChosen({ id, parentId: parent?.id }),
                })
              }
            >
              Choose an account
            </ActionButton>
            <ActionButton
              size="sm"
              appearance="gray"
              onClick={() => openAssetFlow(drawerConfiguration)}
            >
              Add an account
            </ActionButton>
          </div>
          {chosen !== undefined && <RawValue title="Chosen" value={chosen} />}
        </>
      )}
    </div>
  )
}
