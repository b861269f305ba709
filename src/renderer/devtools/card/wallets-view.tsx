import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import {
  fundMockWallet,
  resetMockWallets,
  setMockWalletsFunded,
  setMockWalletsUnfunded,
} from '#renderer/devtools/request-mocking/card-wallets.ts'
import { useCardLinkedWallets } from '#renderer/screens/pay/card/assets/use-card-wallets.ts'
import {
  describeFailure,
  ErrorText,
  FieldRow,
  Fields,
  isMocking,
  RefreshButton,
  Section,
} from './blocks.tsx'

/** Whoever answers, the wallets then hold this. */
const balances = {
  'All funded': setMockWalletsFunded,
  'All empty': setMockWalletsUnfunded,
  'Fund USDC': () => fundMockWallet('usdc'),
  'Fund BTC': () => fundMockWallet('btc'),
  'Fund SOL': () => fundMockWallet('sol'),
  'Use provider': resetMockWallets,
}

const NOT_MAPPED = 'undefined — this pair is not mapped'

export function WalletsView() {
  const internal = cardApi.useGetInternalWalletsQuery()
  const linked = cardApi.useGetCardLinkedWalletsQuery()
  const combined = useCardLinkedWallets()
  const failures = [
    ['/v1/wallet/internal', internal.error],
    ['/v1/wallet/internal/card_linked', linked.error],
  ] as const
  function refresh() {
    void internal.refetch()
    void linked.refetch()
  }
  return (
    <>
      <RefreshButton
        isFetching={internal.isFetching || linked.isFetching || combined.isFetching}
        onClick={refresh}
      />
      <Section title="Wallet mock">
        <div className="flex flex-wrap gap-8">
          {Object.entries(balances).map(([label, change]) => (
            <ActionButton
              key={label}
              size="sm"
              appearance="gray"
              disabled={!isMocking()}
              onClick={() => {
                change()
                refresh()
              }}
            >
              {label}
            </ActionButton>
          ))}
        </div>
      </Section>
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
