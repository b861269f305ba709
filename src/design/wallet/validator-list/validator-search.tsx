import { type ChangeEvent, memo } from 'react'
import { Trans, useTranslation } from 'react-i18next'
import { styled } from 'styled-components'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { IconCrossCircle } from '../../older/text-pieces/small-icons.tsx'
import { SearchBox } from './search-box.tsx'

export type ValidatorSearchInputProps = {
  search?: string | undefined
  onSearch(event: ChangeEvent<HTMLInputElement>): void
  noMargin?: boolean | undefined
}

/** Its margins leave the list below the room for its scrollbar. */
export const ValidatorSearchInput = memo((props: ValidatorSearchInputProps) => {
  const { search, onSearch, noMargin = false } = props
  const { t } = useTranslation()
  return (
    <SearchFrame horizontal alignItems="center" justifyContent="space-between" $noMargin={noMargin}>
      <SearchBox
        search={search}
        onTextChange={onSearch}
        placeholder={t('vote.steps.castVotes.search')}
      />
    </SearchFrame>
  )
})

const SearchFrame = styled(Box).attrs({ py: 2, px: 3, borderRadius: 4 })<{ $noMargin: boolean }>`
  margin: 0 ${({ theme, $noMargin }) => ($noMargin ? 0 : theme.overflow.trackSize)}px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};

  &:focus-within {
    border-color: ${({ theme }) => theme.colors.primary.c80};
  }
`

export const ValidatorNoResultPlaceholder = ({ search }: { search: string }) => (
  <NoResultPanel>
    <Box mb={2}>
      <IconCrossCircle size={30} />
    </Box>
    <Text ff="Inter|Medium" fontSize={4} textAlign="center">
      <Trans
        i18nKey="vote.steps.castVotes.noResults"
        values={{ search }}
        components={[<b key="search" />]}
      />
    </Text>
  </NoResultPanel>
)

const NoResultPanel = styled(Box).attrs({
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: 4,
  color: 'neutral.c70',
  mt: 3,
  p: 3,
  flex: '1',
})`
  margin-right: ${({ theme }) => theme.overflow.trackSize}px;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};

  b {
    font-weight: 700;
  }
`
