import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Wallet } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'

/** A dapp starts with an account. */
export function NoAccountsState({ onChoose }: { onChoose(): void }) {
  const { t } = useTranslation()
  const ask = useEffectEvent(onChoose)
  useEffect(() => ask(), [])
  return (
    <MessagePage icon={Wallet} title={t('webview.noAccounts.title')}>
      <ActionButton onClick={() => onChoose()}>{t('webview.noAccounts.select')}</ActionButton>
    </MessagePage>
  )
}
