import { useContext } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { BigNumber } from '#core/amounts/big-number.ts'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { EmbeddedAppsContext } from '#renderer/shell/stake-programs/embedded-apps.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import { StakeProviderRow } from './stake-provider-row.tsx'
import { type StakeProvider, useStakeProviders } from './use-stake-providers.ts'

type Props = { account: Account; source?: string }

/** What a validator of one's own takes. */
const THIRTY_TWO_ETH = new BigNumber(32).shiftedBy(18)

/** The embedded apps that stake ether. What the account can afford decides which come first. */
export default function EvmStakeModal({ account, source }: Props) {
  const { t } = useTranslation()
  const choose = useProviderChoice(account, source)
  const direction = account.spendableBalance.gte(THIRTY_TWO_ETH) ? -1 : 1
  const providers = useStakeProviders().toSorted(
    ({ min = 0 }, { min: other = 0 }) => direction * (min - other),
  )
  return (
    <Modal
      name="MODAL_EVM_STAKE"
      centered
      width={500}
      render={({ onClose }) => (
        <ModalBody
          title={t('ethereum.stake.title')}
          onClose={onClose}
          render={() => (
            <>
              <TrackPage category="ETH Stake Modal" name="Main Modal" flow="stake" />
              <p className="mb-16 body-2 text-muted">{t('ethereum.stake.subTitle')}</p>
              {providers.map(provider => (
                <StakeProviderRow
                  key={provider.id}
                  provider={provider}
                  onClick={() => choose(provider)}
                />
              ))}
            </>
          )}
        />
      )}
    />
  )
}

function useProviderChoice(account: Account, source = 'stake') {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { getState } = useAppStore()
  const apps = useContext(EmbeddedAppsContext)

  return ({ id, kovaAppId, queryParams }: StakeProvider) => {
    const path = `/platform/${kovaAppId}`
    void track('button_clicked2', {
      button: id,
      path: pathname.slice(1),
      modal: source,
      flow: 'stake',
      value: path,
    })
    const manifest = apps?.findManifest(kovaAppId)
    const walletAccount = apps?.toWalletApiAccount(walletStateSelector(getState()), account)
    const isDapp = manifest && apps?.isDappManifest(manifest)
    const customDappUrl =
      manifest && queryParams && apps?.buildAppUrlWithParams(manifest, queryParams)
    dispatch(closeModal('MODAL_EVM_STAKE'))
    void navigate(path, {
      state: {
        accountId: isDapp ? account.id : (walletAccount?.id ?? account.id),
        ...(customDappUrl && { customDappUrl }),
      },
    })
  }
}
