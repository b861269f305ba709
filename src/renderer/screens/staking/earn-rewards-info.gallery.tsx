import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { EarnRewardsInfo } from './earn-rewards-info.tsx'
import { DialogWorld } from './made-up-family.tsx'

supplyFakeHost()

export const Info = () => (
  <DialogWorld>
    <EarnRewardsInfo
      name="MODAL_DELEGATE"
      currency="near"
      description="Stake your NEAR with a validator and earn rewards for it."
      bullets={[
        'Your NEAR stays in your account',
        'You earn rewards every day',
        'It takes two to three days until you can use staked NEAR again',
      ]}
      warnings={['Choose a validator that you trust: it keeps a part of your rewards.']}
      link={{ url: 'https://example.com' }}
      onNext={() => {}}
    />
  </DialogWorld>
)
