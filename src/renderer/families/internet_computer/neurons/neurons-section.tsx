import { getNeurons } from '#coins/internet_computer/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { StakeMoreButton } from '#renderer/screens/staking/positions/stake-more-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { listNeurons, NeuronsTable } from './neurons-table.tsx'
import { useOpenStake } from './use-open-stake.ts'

/** The neurons on the account's page. */
export default function NeuronsSection({ account }: { account: AccountLike }) {
  const { t } = useTranslation()
  const open = useOpen()
  const openStake = useOpenStake()
  if (account.type !== 'Account') return null
  if (listNeurons(account).length === 0) {
    // Those of another wallet may stand in no history: only the device can ask for them.
    const isOpen = account.operationsCount > 0 && getNeurons(account).lastUpdatedMSecs === 0
    return isOpen ? <Search account={account} /> : null
  }
  return (
    <NeuronsTable
      account={account}
      onChoose={neuronId => open('MODAL_ICP_LIST_NEURONS', { account, neuronId })()}
    >
      <div className="flex gap-8">
        <BaseButton
          size="sm"
          appearance="gray"
          data-testid="icp-manage-neurons-button"
          onClick={open('MODAL_ICP_LIST_NEURONS', { account })}
        >
          {t('common.manage')}
        </BaseButton>
        <StakeMoreButton
          account={account}
          label={t('internetComputer.stakeMore')}
          onClick={() => void openStake(account)}
        />
      </div>
    </NeuronsTable>
  )
}

function Search({ account }: { account: Account }) {
  const { t } = useTranslation()
  const open = useOpen()
  return (
    <Banner
      description={t('internetComputer.manageNeuronFlow.listNeuron.empty')}
      primaryAction={
        <BaseButton
          size="sm"
          appearance="transparent"
          onClick={open('MODAL_ICP_NEURON_ACTION', { account, mode: 'list_neurons' })}
        >
          {t('internetComputer.manageNeuronFlow.listNeuron.sync')}
        </BaseButton>
      }
    />
  )
}
