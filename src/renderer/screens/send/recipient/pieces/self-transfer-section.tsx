import { useTranslation } from '#core/display/use-translation.ts'
import { Lock, Wallet } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import { ListItemContent, ListItemLeading, ListItemTitle } from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import { useSelfTransferTarget } from './use-self-transfer-target.ts'

/** The short way to the account's other balance. */
export function SelfTransferSection({ isBlocked }: { isBlocked: boolean }) {
  const { t } = useTranslation()
  const { recipient } = useSendFlowState().state
  const { transaction } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const target = useSelfTransferTarget()
  if (!target) return null

  const { address, translationKey, isDestinationPublic } = target
  function select() {
    transaction.setRecipient({
      ...recipient,
      address,
      ensName: undefined,
      contactId: undefined,
      displayLabel: t(`newSendFlow.${translationKey}.label`),
      isSelfTransfer: true,
    })
    navigation.goToNextStep()
  }
  return (
    <section className="flex flex-col gap-8 pb-16">
      <Subheader>
        <SubheaderRow>
          <SubheaderTitle>{t('newSendFlow.recipient.selfTransfer.title')}</SubheaderTitle>
        </SubheaderRow>
      </Subheader>
      <ListItem disabled={isBlocked} data-testid="send-self-transfer" onClick={select}>
        <ListItemLeading>
          <Spot icon={isDestinationPublic ? Wallet : Lock} />
        </ListItemLeading>
        <ListItemContent>
          <ListItemTitle>{t(`newSendFlow.${translationKey}.action`)}</ListItemTitle>
        </ListItemContent>
      </ListItem>
    </section>
  )
}
