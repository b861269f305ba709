import { useState } from 'react'
import { getNeurons } from '#coins/internet_computer/account.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { SyncOneAccountOnMount } from '#core/sync/sync-components.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { NeuronListParams } from '../modals.ts'
import { NeuronDetails } from './neuron-details.tsx'
import { NeuronRows } from './neuron-rows.tsx'
import { listNeurons } from './neurons-table.tsx'
import { useNeuronActions } from './use-neuron-actions.ts'

const name = 'MODAL_ICP_LIST_NEURONS'

/** The account's neurons, and what can be done with each. */
export default function NeuronsModal({ done, ...opened }: NeuronListParams) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const locale = useAppSelector(localeSelector)
  const account = useStoredAccount(opened.account)
  const [neuronId, choose] = useState(opened.neuronId)
  const act = useNeuronActions(account)
  const close = () => void dispatch(closeModal(name))
  const neurons = listNeurons(account)
  const neuron = neurons.find(({ id }) => String(id) === neuronId)
  const { lastUpdatedMSecs } = getNeurons(account)
  const flow = (key: string, values?: object) =>
    t(`internetComputer.manageNeuronFlow.${key}`, { ...values })

  return (
    <Modal name={name} centered width={700} onClose={close}>
      <SyncOneAccountOnMount
        accountId={account.id}
        priority={10}
        reason="transaction-flow-confirmation"
      />
      <TrackPage
        category="Manage Neurons ICP Flow"
        name="Step ListNeuron"
        flow="stake"
        action="listNeurons"
        currency={account.currency.id}
      />
      <ModalBody
        title={neuron ? t('internetComputer.stake.neuron', { neuronId }) : flow('title')}
        onClose={close}
        onBack={neuronId ? () => choose(undefined) : undefined}
        render={() => (
          <div className="flex flex-col gap-24">
            {done && neuronId === opened.neuronId && (
              <Banner appearance="success" description={flow(`done.${done}`)} />
            )}
            {neuron && <NeuronDetails account={account} neuron={neuron} />}
            {neuronId && !neuron && (
              <div className="flex flex-col items-start gap-16">
                <p>{flow('manage.missingNeuron')}</p>
                <StepButton
                  data-testid="icp-missing-neuron-back-button"
                  onClick={() => choose(undefined)}
                >
                  {flow('confirmation.backToNeurons')}
                </StepButton>
              </div>
            )}
            {!neuronId && <NeuronRows account={account} onChoose={choose} />}
            {!neuronId && neurons.length === 0 && <p>{flow('listNeuron.empty')}</p>}
          </div>
        )}
        renderFooter={() =>
          !neuronId && (
            <>
              <span className="me-auto body-3 text-muted">
                {flow('listNeuron.lastSynced', {
                  date: lastUpdatedMSecs
                    ? new Date(lastUpdatedMSecs).toLocaleString(locale, {
                        dateStyle: 'medium',
                        timeStyle: 'short',
                      })
                    : t('common.never'),
                })}
              </span>
              <StepButton isSecondary onClick={close}>
                {t('common.close')}
              </StepButton>
              <StepButton data-testid="icp-sync-neurons-button" onClick={() => act('list_neurons')}>
                {flow('listNeuron.sync')}
              </StepButton>
            </>
          )
        }
      />
    </Modal>
  )
}
