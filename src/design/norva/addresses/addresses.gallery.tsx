import { WholeAddress } from './whole-address.tsx'

export const WholeAddresses = () => (
  <div className="flex w-320 flex-col gap-24">
    <WholeAddress address="bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq" />
    <WholeAddress address="0x9858EfFD232B4033E47d90003D41EC34EcaEda94" className="text-center" />
    <WholeAddress address="a-shop-with-a-rather-long-name.example.near" />
    <WholeAddress address="harbour-owner::1220542b29aa6e0ab94ff893c1adcb1c2585" />
  </div>
)
