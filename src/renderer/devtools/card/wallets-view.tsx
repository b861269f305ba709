import { cardApi } from '#packages/shared/card-api/card-api.slice.ts'
import { useCardLinkedWallets } from '#renderer/screens/pay/card/assets/use-card-wallets.ts'
import { describeFailure, ErrorText, FieldRow, Fields, RefreshButton, Section } from './blocks.tsx'

const NOT_MAPPED = 'undefined — this pair is not mapped'

export function WalletsView() {
  const internal = cardApi.useGetInternalWalletsQuery()
  const linked = cardApi.useGetCardLinkedWalletsQuery()
  const combined = useCardLinkedWallets()
  const failures = [
    ['/v1/wallet/internal', internal.error],
    ['/v1/wallet/internal/card_linked', linked.error],
  ] as const
  return (
    <>
      <RefreshButton
        isFetching={internal.isFetching || linked.isFetching || combined.isFetching}
        onClick={() => {
          void internal.refetch()
          void linked.refetch()
        }}
      />
      {failures.map(
        ([endpoint, error]) =>
          error && <ErrorText key={endpoint} error={`${endpoint}: ${describeFailure(error)}`} />,
      )}
      <Section title="Baanx wallets" tone="activeSubtle">
        <FieldRow label="count" value={internal.data?.length ?? 0} />
        {internal.data?.map(({ id, currency, balance, address, addressMemo }) => (
          <Fields
            key={id}
            fields={{
              id,
              currency,
              balance: String(balance),
              address: String(address),
              addressMemo: String(addressMemo),
            }}
          />
        ))}
      </Section>
      <Section title="Card linked wallets" tone="warning">
        <FieldRow label="count" value={linked.data?.length ?? 0} />
        {linked.data?.map(({ priority, id, currency, network, talisoId, address }) => (
          <Fields
            key={id}
            fields={{
              priority: String(priority),
              id,
              currency,
              network,
              talisoId: talisoId ?? NOT_MAPPED,
              address,
            }}
          />
        ))}
      </Section>
      <Section title="Card linked combined wallets" tone="success">
        <FieldRow label="count" value={combined.wallets.length} />
        {combined.wallets.map(wallet => (
          <Fields
            key={wallet.id}
            title={`${wallet.priority}. ${wallet.currency} / ${wallet.network}`}
            fields={{
              id: wallet.id,
              talisoId: wallet.talisoId ?? NOT_MAPPED,
              balance:
                wallet.balance?.toFixed() ?? 'null — still reading, or no Baanx wallet matched',
              talisoCurrencyId:
                wallet.talisoCurrency?.id ?? 'null — unmapped asset, or CAL has not answered',
              address: wallet.address,
            }}
          />
        ))}
      </Section>
    </>
  )
}
