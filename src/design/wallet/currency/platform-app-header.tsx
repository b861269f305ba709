import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import type { StyleProperties } from '../../older/kit/theme/style-properties.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { PlatformAppIcon } from './platform-app-icon.tsx'

export type PlatformAppHeaderProps = {
  manifest: {
    name: string
    icon?: string | null | undefined
    branch: 'stable' | 'experimental' | 'soon' | 'debug'
    content: { description: Record<string, string> }
  }
}

/** Presents an embedded app. */
export function PlatformAppHeader({ manifest }: PlatformAppHeaderProps) {
  const { name, icon, branch, content } = manifest
  const { t } = useTranslation()
  const description = content.description.en
  return (
    <>
      <Box horizontal alignItems="center" width="100%">
        <PlatformAppIconContainer>
          <PlatformAppIcon size={48} icon={icon} name={name} />
        </PlatformAppIconContainer>
        <Box alignItems="flex-start" overflow="hidden">
          {branch !== 'stable' && (
            <Badge {...badges[branch]}>{t(`platform.catalog.branch.${branch}`)}</Badge>
          )}
          <Text ff="Inter|SemiBold" fontSize={5} color="neutral.c100" lineHeight="18px">
            {name}
          </Text>
        </Box>
      </Box>
      {description && (
        <Box mt="16px" width="100%">
          {description}
        </Box>
      )}
    </>
  )
}

export const PlatformAppIconContainer = styled.div`
  flex-shrink: 0;
  margin-right: ${({ theme }) => theme.space[2]}px;
  pointer-events: none;
  user-select: none;
`

const badges = {
  soon: { color: 'neutral.c00', bg: 'neutral.c70', border: 'none' },
  experimental: { color: 'warning.c70', border: '1px solid' },
  debug: { color: 'opacityDefault.c70', border: '1px solid' },
} satisfies Record<string, StyleProperties>

const Badge = styled(Text).attrs({ ff: 'Inter|SemiBold', fontSize: 1, uppercase: true })`
  display: inline-block;
  flex-grow: 0;
  margin-bottom: 4px;
  padding: 1px 4px;
  border-radius: 3px;
`
