import type { ComponentType } from 'react'
import type { ModalData, ModalName } from '#renderer/shell/store/modals.slice.ts'

/**
 * What a room's `modals.ts` exports as `modals`. Each module has the modal as its default export;
 * it is drawn while the modal is open, and gets the modal's data as its properties.
 */
export type ModalEntries = { [Name in ModalName]?: () => Promise<ModalModule<Name>> }

type ModalModule<Name extends ModalName> = { default: ComponentType<PropsOf<Name>> }
type PropsOf<Name extends ModalName> = NonNullable<ModalData[Name]> & object
