import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { useAccountActions } from '#renderer/screens/account-actions/account-actions.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { closeModal, type ModalData } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** For an account that has nothing to stake: offers the ways in which money can get there. */
export default function NoFundsStakeModal(props: ModalData['MODAL_NO_FUNDS_STAKE']) {
  const { account, parentAccount, entryPoint } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { name, ticker } = getAccountCurrency(account)
  const ways = useAccountActions('No Funds Stake').filter(
    ({ needsFunds, isOffered }) => !needsFunds && isOffered(account),
  )
  return (
    <Modal
      name="MODAL_NO_FUNDS_STAKE"
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('noFundsStake.title', { ticker })}
          onClose={onClose}
          render={() => (
            <Text as="p" fontSize={4} color="neutral.c80" textAlign="center">
              <TrackPage category="Modal" name="NoFundsStake" entryPoint={entryPoint} />
              {t('noFundsStake.description', { name })}
            </Text>
          )}
          renderFooter={() => (
            <>
              {ways.map(({ id, open }) => (
                <StepButton
                  key={id}
                  isSecondary={id !== 'receive'}
                  onClick={() => {
                    dispatch(closeModal('MODAL_NO_FUNDS_STAKE'))
                    open(account, parentAccount)
                  }}
                >
                  {t(`accountDetailHero.actions.${id}`)}
                </StepButton>
              ))}
            </>
          )}
        />
      )}
    />
  )
}
