import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'

export type NetworkTest = {
  title: string
  /** The text that names the connection. */
  translationKey: string
  /** Anything but "success" and "error" is still running. */
  status: string
  error?: string | undefined
}

export function NetworkTroubleshootTable({ state }: { state: NetworkTest[] }) {
  const { t } = useTranslation()
  return (
    <Table>
      <thead>
        <tr>
          <th>{t('troubleshootNetwork.test')}</th>
          <th>{t('troubleshootNetwork.renderer')}</th>
        </tr>
      </thead>
      <tbody>
        {state.map(test => (
          <tr key={test.title}>
            <td>{t(test.translationKey)}</td>
            <td>
              <Result {...test} />
            </td>
          </tr>
        ))}
      </tbody>
    </Table>
  )
}

function Result({ status, error }: NetworkTest) {
  if (status === 'success') return '✅'
  if (status !== 'error') return <Spinner size={20} />
  const reason = <LocalizedErrorText error={new Error()} fallback={error || undefined} noLink />
  return (
    <Tooltip tooltipBg="error-strong" content={<div style={{ maxWidth: 250 }}>{reason}</div>}>
      ❌
    </Tooltip>
  )
}

const Table = styled.table`
  width: 100%;
  color: ${({ theme }) => theme.colors.neutral.c80};
  font: 500 13px / 20px Inter, sans-serif;
  text-align: left;

  th {
    color: ${({ theme }) => theme.colors.neutral.c70};
  }

  th, td {
    padding: 12px 8px;
    border-bottom: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  }

  th:first-child, td:first-child {
    padding-left: 0;
  }
`
