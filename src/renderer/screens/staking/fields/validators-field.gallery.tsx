import { useState } from 'react'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { Box } from '#design/older/layout/box.tsx'
import { account, DialogWorld, validators } from '../made-up-family.tsx'
import { ValidatorsField } from './validators-field.tsx'

supplyFakeHost()

const several = ['nord.pool.near', 'gone.pool.near', 'small-3.pool.near']

/** One can be added; then all others are closed. */
export function SeveralValidators() {
  const [chosen, setChosen] = useState(several)
  return (
    <DialogWorld>
      <Box width={640}>
        <ValidatorsField
          account={account}
          validators={validators}
          chosen={chosen}
          onChange={setChosen}
          most={4}
        />
      </Box>
    </DialogWorld>
  )
}

export const FullChoice = () => (
  <DialogWorld>
    <Box width={640}>
      <ValidatorsField
        account={account}
        validators={validators}
        chosen={several}
        onChange={() => undefined}
        most={3}
      />
    </Box>
  </DialogWorld>
)
