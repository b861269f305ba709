import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import {
  addMockTransaction,
  addMultiSourceMockTransaction,
  clearMockTransactions,
  fillMockTransactions,
  getMockTransactions,
  resetMockTransactions,
} from '#renderer/devtools/request-mocking/card-transactions.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { isMocking, Section, useRedraw } from './blocks.tsx'

const lists = {
  'Full fixture': fillMockTransactions,
  'Empty list': clearMockTransactions,
  'Use provider': resetMockTransactions,
}
const receiveCurrencies = ['usdc', 'btc', 'eth']

export function TransactionsView() {
  const dispatch = useAppDispatch()
  const redraw = useRedraw()
  const mocked = getMockTransactions()

  const createButton = (label: string, appearance: 'base' | 'gray', change: () => void) => (
    <ActionButton
      key={label}
      size="sm"
      appearance={appearance}
      disabled={!isMocking()}
      onClick={() => {
        change()
        dispatch(cardApi.util.invalidateTags(['payments']))
        redraw()
      }}
    >
      {label}
    </ActionButton>
  )

  return (
    <>
      <Section title="Transaction mock">
        <span className="flex gap-8">
          <Tag
            size="sm"
            appearance={isMocking() ? 'success' : 'warning'}
            label={isMocking() ? 'Request mocking on' : 'Request mocking off'}
          />
          {mocked ? (
            <Tag size="sm" appearance="success" label={`${mocked.length} mocked`} />
          ) : (
            <Tag size="sm" appearance="gray" label="Provider / mock session" />
          )}
        </span>
        Changes invalidate the Card transaction cache, so an open Pay screen refreshes
        automatically.
        <div className="flex flex-wrap gap-8">
          {Object.entries(lists).map(([label, change]) => createButton(label, 'gray', change))}
        </div>
      </Section>
      <Section title="Receive transaction">
        Adds one newest charge funded only by that asset, or one funded by several. Repeat to build
        a longer history.
        <div className="flex flex-wrap gap-8">
          {receiveCurrencies.map(currency =>
            createButton(`Receive ${currency.toUpperCase()}`, 'base', () =>
              addMockTransaction(currency),
            ),
          )}
          {createButton('Receive multi-asset', 'base', addMultiSourceMockTransaction)}
        </div>
      </Section>
    </>
  )
}
