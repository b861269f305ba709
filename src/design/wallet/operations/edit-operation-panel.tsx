import { Suspense } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { closeModal, getFamilyUiModule, openModal } from '../../host/host.ts'
import type { FamilyUiModule } from '../../host/host-types.ts'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { Alert } from '../../older/alerts/alert.tsx'
import { StyledLink } from '../../older/text-pieces/links.tsx'

export type EditOperationPanelProps = {
  operation: Operation
  account: AccountLike
  parentAccount?: Account | null | undefined
}

/**
 * For a payment that waits: which others wait with it, and where its family can, the way to speed it
 * up or cancel it.
 */
export function EditOperationPanel(props: EditOperationPanelProps) {
  const mainAccount = getMainAccount(props.account, props.parentAccount)
  const family = getFamilyUiModule(getCurrencyFamily(mainAccount.currency))
  return (
    <Suspense>
      <FamilyPanel {...props} mainAccount={mainAccount} family={family} />
    </Suspense>
  )
}

type FamilyPanelProps = EditOperationPanelProps & {
  mainAccount: Account
  family: FamilyUiModule | undefined
}

function FamilyPanel({ family, ...operation }: FamilyPanelProps) {
  const { t } = useTranslation()
  const evm = useFeature('editEvmTx')
  const bitcoin = useFeature('editBitcoinTx')
  const bridge = useAccountBridge(operation.mainAccount)
  const queue = findPlaceInQueue(operation)
  const edit = family?.handlesEditTransaction?.({
    ...operation,
    bridge,
    featureFlags: { evm: toSwitch(evm), bitcoin: toSwitch(bitcoin) },
  })
  if (!edit && !queue) return null

  function openEditor({ modalName, params }: NonNullable<typeof edit>) {
    closeModal('MODAL_SEND')
    openModal(modalName, params)
  }

  return (
    <Alert type="warning" mb="15px">
      {queue && <p>{t(`operation.edit.panel.${queue}`)}</p>}
      {edit && <p>{t(`operation.edit.panel.${queue ? `${queue}Advice` : 'description'}`)}</p>}
      {edit && (
        <StyledLink
          {...getClickableProps<HTMLAnchorElement>({ onClick: () => openEditor(edit) })}
          role="link"
          fontSize="13px"
        >
          {t(`operation.edit.panel.${queue === 'isBehind' ? 'isBehindTitle' : 'title'}`)}
        </StyledLink>
      )}
    </Alert>
  )
}

/** Where payments have numbers, the network confirms them in that order. */
function findPlaceInQueue({
  mainAccount,
  operation: { transactionSequenceNumber: number },
}: Pick<FamilyPanelProps, 'mainAccount' | 'operation'>): 'isBehind' | 'isAhead' | undefined {
  const others = mainAccount.pendingOperations.flatMap(
    ({ transactionSequenceNumber }) => transactionSequenceNumber ?? [],
  )
  if (!number) return undefined
  if (others.some(other => other.lt(number))) return 'isBehind'
  return others.some(other => other.gt(number)) ? 'isAhead' : undefined
}

type Flag = { enabled?: boolean; params?: { supportedCurrencyIds?: string[] } } | undefined

const toSwitch = (flag: Flag) => ({
  enabled: flag?.enabled ?? false,
  supportedCurrencyIds: flag?.params?.supportedCurrencyIds,
})
