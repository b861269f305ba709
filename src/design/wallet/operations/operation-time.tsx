import { useDisplayLocale } from '../../host/host.ts'
import { Text } from '../../older/layout/text.tsx'

export function OperationTime({ date }: { date: Date }) {
  const locale = useDisplayLocale()
  return (
    <Text color="neutral.c70" ff="Inter" fontSize={3} letterSpacing="0.3px" uppercase>
      {date.toLocaleTimeString(locale, { hour: 'numeric', minute: '2-digit' })}
    </Text>
  )
}
