import { useEffect, useState } from 'react'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import type { SignMessageRequest } from '../modals.ts'

type MessageProperties = { label: string; value: string | string[] }[]

/** What typed data says in short, where the account's family can tell. */
export function useMessageProperties({
  account,
  message,
}: Pick<SignMessageRequest, 'account' | 'message'>): MessageProperties | undefined {
  const family = getFamilyUiModule(getFamilyOfAccount(account))?.message
  const [properties, setProperties] = useState<MessageProperties>()
  useEffect(() => {
    if (message.standard !== 'EIP712') return
    let isLate = false
    const read = family?.getMessageProperties?.(message)
    read
      ?.then(found => isLate || setProperties(found))
      .catch(error => appLogger.warn('typed data cannot be told in short', error))
    return () => {
      isLate = true
    }
  }, [family, message])
  return properties
}
