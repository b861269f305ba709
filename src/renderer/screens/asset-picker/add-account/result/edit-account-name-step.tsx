import { type FormEvent, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { AccountNameInput } from '#renderer/screens/account-actions/account-name-input.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { StepTitle } from '../frame/step-title.tsx'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker, trackAddAccountButton } from '../tracking/add-account-telemetry.tsx'

type Props = { account: Account; navigateBack(): void }

export function EditAccountNameStep({ account, navigateBack }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const currentName = useAccountName(account)
  const [text, setText] = useState(currentName)
  const name = text.trim()
  const canSave = name !== '' && name !== currentName

  function save(event: FormEvent) {
    event.preventDefault()
    if (!canSave) return
    trackAddAccountButton('Save', ADD_ACCOUNT_PAGES.EDIT_ACCOUNT_NAME_ACTIONS)
    dispatch(setAccountName(account.id, name))
    navigateBack()
  }

  return (
    <form className="flex grow flex-col" onSubmit={save}>
      <AddAccountPageTracker page={ADD_ACCOUNT_PAGES.EDIT_ACCOUNT_NAME_ACTIONS} />
      <StepTitle>{t('modularAssetDrawer.editAccountName.title')}</StepTitle>
      <div className="grow px-8">
        <AccountNameInput
          name="accountName"
          label={t('modularAssetDrawer.editAccountName.input.name')}
          value={text}
          onChange={event => setText(event.target.value)}
        />
      </div>
      <div className="px-8 pb-40">
        <ActionButton type="submit" size="lg" isFull disabled={!canSave}>
          {t('modularAssetDrawer.editAccountName.cta.save')}
        </ActionButton>
      </div>
    </form>
  )
}
