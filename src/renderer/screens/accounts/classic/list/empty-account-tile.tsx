import { useTranslation } from '#core/display/use-translation.ts'
import { Wallet } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'

const addAccount = { location: 'add_account' }

export function EmptyAccountTile() {
  const { t } = useTranslation()
  const { openAssetFlow } = useOpenAssetFlow(addAccount, 'Accounts')
  return (
    <Box alignItems="center" justifyContent="center" gap={12} p={4} borderRadius={1}>
      <Spot icon={Wallet} appearance="muted" role="img" aria-label="empty account placeholder" />
      <Text textAlign="center" fontSize={3} color="neutral.c70" style={{ maxWidth: 150 }}>
        {t('dashboard.emptyAccountTile.desc')}
      </Text>
      <Button primary onClick={() => openAssetFlow()}>
        {t('dashboard.emptyAccountTile.createAccount')}
      </Button>
    </Box>
  )
}
