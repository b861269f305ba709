import { useMemo } from 'react'
import {
  type ContactCreation,
  createContactUseCase,
} from '#packages/contacts/flow-contacts/create-contact.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export function useContactCreation(): ContactCreation {
  const dispatch = useAppDispatch()
  return useMemo(
    () => createContactUseCase({ dispatch, generateId: () => crypto.randomUUID() }),
    [dispatch],
  )
}
