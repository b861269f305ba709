import { listQuickAmounts } from '#coins/aleo/transaction/record-use.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useSigningTime } from './signing-time.tsx'

type Props = StepFieldsProps & { transaction: AleoTransaction }

/** In the older send dialog: how much the private balance can pay soon, and how much at most. */
export default function QuickAmounts(props: Props) {
  const { account, parentAccount = null, transaction, onChange } = props
  const { t } = useTranslation()
  const bridge = useAccountBridge<AleoTransaction>(account, parentAccount)
  const unit = useAccountUnit(account)
  const writeAmount = useAmountWriter()
  const writeTime = useSigningTime()
  const choices = listQuickAmounts({ account, parentAccount, transaction })
  // A single one is "everything", which the amount has already.
  if (choices.length < 2) return null
  return (
    <div className="flex flex-col gap-8">
      <Label as="span">{t('aleo.send.amount.quick.label')}</Label>
      <div>
        {choices.map(({ name, amount, count, isMost }) => {
          const { useAllAmount = false } = transaction
          const isChosen = isMost ? useAllAmount : !useAllAmount && transaction.amount.eq(amount)
          const patch = isMost ? new BigNumber(0) : amount
          return (
            <ListItem
              key={name}
              selected={isChosen}
              data-testid={`aleo-quick-amount-${name}`}
              onClick={() =>
                onChange(
                  bridge.updateTransaction(transaction, { amount: patch, useAllAmount: isMost }),
                )
              }
            >
              <ListItemContent>
                <ListItemTitle>{t(`aleo.send.amount.quick.${name}`)}</ListItemTitle>
                <ListItemDescription>{writeTime(count)}</ListItemDescription>
              </ListItemContent>
              <ListItemTrailing className="body-2">{writeAmount(unit, amount)}</ListItemTrailing>
            </ListItem>
          )
        })}
      </div>
    </div>
  )
}
