import { Trans } from 'react-i18next'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { blacklistToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

type HideTokenModalBodyProps = { token: Pick<TokenCurrency, 'id' | 'name'>; onClose(): void }

export function HideTokenModalBody({ token, onClose }: HideTokenModalBodyProps) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()

  function hide() {
    dispatch(blacklistToken(token.id))
    onClose()
  }

  return (
    <ModalBody
      title={t('blacklistToken.title')}
      onClose={onClose}
      render={() => (
        <Text as="p" ff="Inter|Regular" fontSize={4} color="neutral.c80" textAlign="center">
          <Trans
            i18nKey="blacklistToken.desc"
            values={{ tokenName: token.name }}
            components={[<Text key="emphasis" ff="Inter|SemiBold" color="neutral.c100" />]}
          />
        </Text>
      )}
      renderFooter={() => (
        <Box horizontal grow gap={8} justifyContent="flex-end">
          <Button onClick={onClose}>{t('common.cancel')}</Button>
          <Button primary onClick={hide}>
            {t('blacklistToken.hideCTA')}
          </Button>
        </Box>
      )}
    />
  )
}

export default function HideTokenModal({ token }: Pick<HideTokenModalBodyProps, 'token'>) {
  return (
    <Modal
      name="MODAL_HIDE_TOKEN"
      centered
      render={({ onClose }) => <HideTokenModalBody token={token} onClose={onClose} />}
    />
  )
}
