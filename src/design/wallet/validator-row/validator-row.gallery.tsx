import { useState } from 'react'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { FormattedAmount } from '../../older/form/formatted-amount.tsx'
import { Box } from '../../older/layout/box.tsx'
import { FirstLetterIcon, ValidatorIconContainer } from './validator-icon.tsx'
import { ValidatorRow } from './validator-row.tsx'

const unit = getCryptoCurrencyById('tron').units[0]
const names = ['Alice Staking', '🚀 To the moon', 'A validator with a name that is far too long']

export function Rows() {
  const [chosen, setChosen] = useState('')
  const [opened, setOpened] = useState('')
  return (
    <Box width={560}>
      {names.map((name, index) => (
        <ValidatorRow
          key={name}
          validator={{ address: name }}
          icon={
            <ValidatorIconContainer isSR={index === 0}>
              <FirstLetterIcon label={name} />
            </ValidatorIconContainer>
          }
          title={name}
          subtitle="Commission 5 %"
          sideInfo={
            <FormattedAmount
              val={123456789000}
              unit={unit}
              showCode
              ff="Inter|Medium"
              fontSize={3}
            />
          }
          unit={unit}
          value={name === chosen ? 1 : undefined}
          onClick={({ address }) => setChosen(address)}
          onExternalLink={setOpened}
        />
      ))}
      <output data-testid="opened">{opened}</output>
    </Box>
  )
}

export function Votes() {
  const [votes, setVotes] = useState<Record<string, number>>({ [names[0] as string]: 3e6 })
  const given = Object.values(votes).reduce((sum, count) => sum + count, 0)
  return (
    <Box width={560}>
      {names.map((name, index) => (
        <ValidatorRow
          key={name}
          validator={{ address: name }}
          icon={<FirstLetterIcon label={name} />}
          title={name}
          subtitle="Commission 5 %"
          unit={unit}
          value={votes[name]}
          maxAvailable={10e6 - given}
          notEnoughVotes={given > 10e6 && new NotEnoughBalance()}
          disabled={index === 2}
          onUpdateVote={(address, count) => setVotes({ ...votes, [address]: Number(count) })}
          onExternalLink={() => {}}
          shouldRenderMax
        />
      ))}
    </Box>
  )
}

export const Pieces = () => (
  <Box horizontal gap={16}>
    {['alice', '©Foo', '🚀a', '𝒜lpha', ''].map(label => (
      <FirstLetterIcon key={label} label={label} />
    ))}
  </Box>
)
