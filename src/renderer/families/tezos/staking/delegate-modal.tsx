import { useEffect, useEffectEvent, useState } from 'react'
import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import type { TezosTransaction } from '#coins/tezos/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { AccountSelector } from '#design/wallet/select/account-selector.tsx'
import { RecipientField } from '#renderer/screens/flow-frame/recipient/recipient-field.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { ValidatorField } from '#renderer/screens/staking/fields/validator-field.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { closeModal, type ModalData } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useBakers } from './use-bakers.ts'

const name = 'MODAL_DELEGATE'
const texts = 'delegation.flow.steps'

type Data = NonNullable<ModalData[typeof name]>
type StepProps = StakingStepProps<TezosTransaction>

/** Links from outside may ask for any account, or for none. */
export default function TezosDelegateModal(data: Data) {
  const { account, parentAccount, stepId } = data
  const mainAccount = account && getMainAccount(account, parentAccount)
  if (mainAccount && mainAccount.currency.family !== 'tezos') return <OtherFamily {...data} />
  if (!stepId) return <Starter {...data} />
  if (!mainAccount) return <AccountChoice {...data} />
  return <DelegateDialog {...data} account={mainAccount} />
}

function Starter(data: Data) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <EarnRewardsInfo
      name={name}
      currency="xtz"
      description={t(`${texts}.starter.description`)}
      bullets={['delegate', 'access', 'taliso'].map(end => t(`${texts}.starter.bullet.${end}`))}
      link={{ url: getPageUrl('stakingTezos') }}
      nextLabel={t(`${texts}.starter.button.cta`)}
      onNext={open(name, { ...data, stepId: data.account ? 'summary' : 'account' })}
    />
  )
}

function AccountChoice(data: Data) {
  const { t } = useTranslation()
  const open = useOpen()
  const [account, choose] = useState<AccountLike>()
  return (
    <Modal
      name={name}
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('delegation.flow.title')}
          onClose={onClose}
          render={() => (
            <Box gap={4}>
              <Label>{t(`${texts}.account.toDelegate`)}</Label>
              <AccountSelector
                autoFocus
                aria-label={t(`${texts}.account.toDelegate`)}
                filter={({ currency }: Account) => currency.family === 'tezos'}
                value={account}
                onChange={choose}
              />
            </Box>
          )}
          renderFooter={() => (
            <StepButton
              id="delegate-account-continue-button"
              disabled={!account}
              onClick={open(name, { ...data, account, stepId: 'summary' })}
            >
              {t('common.continue')}
            </StepButton>
          )}
        />
      )}
    />
  )
}

/** It stakes in a way of its own. */
function OtherFamily({ account, parentAccount, source }: Data) {
  const dispatch = useAppDispatch()
  const open = useOpen()
  const leadOn = useEffectEvent(() => {
    dispatch(closeModal(name))
    if (account) open('MODAL_START_STAKE', { account, parentAccount, source })()
  })
  useEffect(() => leadOn(), [])
  return null
}

function DelegateDialog({ account, eventType, recipient, source }: Data & { account: Account }) {
  const { preferred, nameOf } = useBakers()
  const isEnd = eventType === 'undelegate'
  const { delegateAddress } = getTezosStakingInfo(account)
  const first = recipient ?? (preferred === delegateAddress ? '' : (preferred ?? ''))
  return (
    <StakingDialog<TezosTransaction>
      name={name}
      account={account}
      source={source}
      analytics={{
        action: 'delegation',
        currency: 'xtz',
        closed: 'CloseModalDelegation',
        isStake: true,
        start: eventType ? `Delegation Flow (${eventType})` : 'Delegation Flow',
        result: 'Delegation Flow',
        details: 'Delegation Flow Step 4 View OpD Clicked',
      }}
      texts={isEnd ? 'tezos.undelegation.flow' : 'delegation.flow'}
      start={isEnd ? { mode: 'undelegate' } : { mode: 'delegate', recipient: first }}
      getValidatorName={transaction => nameOf(transaction.recipient || (delegateAddress ?? ''))}
      steps={[
        isEnd
          ? { id: 'summary', component: EndStep }
          : { id: 'summary', component: SummaryStep, fields: ['recipient'] },
      ]}
    />
  )
}

const EndStep = ({ text }: StepProps) => (
  <p className="body-2 text-base">{text('steps.summary.text')}</p>
)

function SummaryStep(props: StepProps) {
  const { account, transaction, status, patch, text } = props
  const { delegateAddress } = getTezosStakingInfo(account)
  const { validators, ...offer } = useBakers()
  // Comes back when the user types no other address.
  const [chosenBefore, keepChosen] = useState<string>()
  const isTyped = chosenBefore !== undefined

  function toggle() {
    keepChosen(isTyped ? undefined : transaction.recipient)
    patch({ recipient: chosenBefore ?? '' })
  }
  return (
    <Box gap={16}>
      <ServiceStatusWarnings currencies={[account.currency]} />
      <p className="body-2 text-base">
        {text(`steps.${isTyped ? 'custom.text' : 'summary.text'}`)}
      </p>
      {isTyped ? (
        <RecipientField
          autoFocus
          label={text('steps.custom.label')}
          account={account}
          transaction={transaction}
          status={status}
          onChangeTransaction={props.onChangeTransaction}
        />
      ) : (
        <ValidatorField
          {...offer}
          validators={validators.filter(({ address }) => address !== delegateAddress)}
          account={account}
          error={offer.error ?? status.errors.recipient}
          chosen={transaction.recipient}
          onChoose={({ address }) => patch({ recipient: address })}
        />
      )}
      <Link asChild className="self-start body-3">
        <button type="button" onClick={toggle}>
          {text(`steps.validator.${isTyped ? 'list' : 'customValidator'}`)}
        </button>
      </Link>
    </Box>
  )
}
