import { useMemo, useState } from 'react'
import { Box } from '../../older/layout/box.tsx'
import { FirstLetterIcon, ValidatorIconContainer } from '../validator-row/validator-icon.tsx'
import { ValidatorRow } from '../validator-row/validator-row.tsx'
import { ScrollLoadingList } from './scroll-loading-list.tsx'
import { ValidatorNoResultPlaceholder, ValidatorSearchInput } from './validator-search.tsx'

const unit = { name: 'vote', code: 'TP', magnitude: 0 }
const validators = Array.from({ length: 45 }, (_, index) => ({ address: `Validator ${index + 1}` }))

export function Picker() {
  const [search, setSearch] = useState('')
  const found = useMemo(
    () => validators.filter(({ address }) => address.toLowerCase().includes(search.toLowerCase())),
    [search],
  )
  return (
    <Box width={480} height={400} gap={12}>
      <ValidatorSearchInput
        search={search}
        onSearch={event => setSearch(event.target.value)}
        noMargin
      />
      <ScrollLoadingList
        data={found}
        style={{ flex: '1 0 240px', marginBottom: 0, paddingLeft: 0 }}
        renderItem={validator => (
          <ValidatorRow
            key={validator.address}
            validator={validator}
            icon={
              <ValidatorIconContainer>
                <FirstLetterIcon label={validator.address} />
              </ValidatorIconContainer>
            }
            title={validator.address}
            subtitle="Commission 5 %"
            unit={unit}
            onExternalLink={() => {}}
          />
        )}
        noResultPlaceholder={search && <ValidatorNoResultPlaceholder search={search} />}
      />
    </Box>
  )
}

/** The first page is lower than the container. */
export const LowRows = () => (
  <Box height={600}>
    <ScrollLoadingList
      data={validators}
      style={{ flex: '1 0 0', marginBottom: 0 }}
      renderItem={({ address }) => (
        <p key={address} style={{ height: 20 }}>
          {address}
        </p>
      )}
    />
  </Box>
)

export const NothingFound = () => (
  <Box width={480}>
    <ValidatorNoResultPlaceholder search="Alice" />
  </Box>
)

/** A server knows more than it gives at once. */
export function Pages() {
  const [count, setCount] = useState(30)
  const data = useMemo(
    () => Array.from({ length: count }, (_, index) => `Validator ${index + 1}`),
    [count],
  )
  return (
    <Box height={300}>
      <ScrollLoadingList
        data={data}
        style={{ flex: '1 0 0', marginBottom: 0 }}
        onEnd={count < 90 ? () => setCount(count + 30) : undefined}
        renderItem={name => (
          <p key={name} style={{ height: 40 }}>
            {name}
          </p>
        )}
      />
    </Box>
  )
}
