import { listCardCurrencies } from '#packages/pay/card-api/card-currencies.ts'
import { PlainTable } from '#renderer/dev/plain-table.tsx'
import { Section } from './blocks.tsx'

export function MappingView() {
  const pairs = listCardCurrencies()
  return (
    <Section title="Currency Mapping">
      {pairs.length} pairs. An asset answered with a pair absent here resolves to nothing.
      <PlainTable
        columns={[
          ['currency.network', '40%'],
          ['talisoId', '60%'],
        ]}
        rows={pairs.map(cells => ({ key: cells[0], cells }))}
      />
    </Section>
  )
}
