import { useEffect, useState } from 'react'
import { readEvmConfig } from '#coins/evm/config.ts'
import { isSeiAssociationRequired } from '#coins/evm/staking/reads/cosmos-address.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { EarnRewardsInfo } from '#renderer/screens/staking/earn-rewards-info.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { getStakingChain } from './stakes.ts'

const texts = 'ethereum.evmStaking.delegation.flow.steps.starter'

export default function RewardsInfoModal({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { id, ticker } = account.currency
  const { isChecking, isMissing } = useSeiAssociation(account)
  const { unbondingDays } = getStakingChain(account.currency) ?? {}
  return (
    <EarnRewardsInfo
      name="MODAL_EVM_REWARDS_INFO"
      currency={id}
      description={t(`${texts}.description`, { currencyTicker: ticker })}
      bullets={[0, 1, 2].map(place => t(`${texts}.bullet.${place}`))}
      warnings={[
        ...(isMissing ? [<AssociationWarning key="association" />] : []),
        ...(unbondingDays === undefined
          ? []
          : [t(`${texts}.warning.description`, { count: unbondingDays })]),
      ]}
      link={{ url: getPageUrl('ethStaking') }}
      nextDisabled={isChecking || isMissing}
      onNext={() => dispatch(openModal('MODAL_EVM_DELEGATE', { account }))}
    />
  )
}

function AssociationWarning() {
  const { t } = useTranslation()
  const url = useLocalizedWebsiteUrl(getPageUrl('seiAssociation'))
  const text = `${texts}.warning.seiAssociationWarning`
  return (
    <>
      {t(`${text}.description`)}{' '}
      {url && <LabelWithExternalIcon label={t(`${text}.learnMore`)} onClick={() => openURL(url)} />}
    </>
  )
}

/** Sei's stakes belong to a second address, which the account has to be joined with first. */
function useSeiAssociation({ currency: { id }, freshAddress }: Account) {
  const [state, setState] = useState({ isChecking: true, isMissing: false })
  useEffect(() => {
    let isLate = false
    async function check() {
      const context = createCoinApiContext(id)
      const config = await readEvmConfig(context)
      return isSeiAssociationRequired(config, freshAddress, context.logger)
    }
    check()
      .catch(error => {
        appLogger.warn('nobody knows whether the address can stake', error)
        return false
      })
      .then(isMissing => isLate || setState({ isChecking: false, isMissing }))
    return () => {
      isLate = true
    }
  }, [id, freshAddress])
  return state
}
