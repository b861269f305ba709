import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { closeModal, type ModalData } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'

/** Shows nothing: it leads on to the embedded app or the family's dialog that stakes. */
export default function StartStakeModal(props: ModalData['MODAL_START_STAKE']) {
  const { account, parentAccount } = props
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const { getRouteToPlatformApp } = useStakePrograms()
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const actions = family?.accountHeaderManageActions?.(props)

  const leadOn = useEffectEvent(() => {
    const route = getRouteToPlatformApp(account, walletStateSelector(getState()), parentAccount)
    dispatch(closeModal('MODAL_START_STAKE'))
    if (route) void navigate(route.pathname, { state: route.state })
    else actions?.find(({ key }) => key === 'Stake')?.onClick()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each account
  useEffect(() => leadOn(), [account.id])

  return null
}
