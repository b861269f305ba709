import { Warning } from '#design/norva/icons/icon-set.tsx'
import { GradientFrame } from '../../components/layout/gradient-frame.tsx'
import { SquareCryptoIcon } from '../media/square-crypto-icon.tsx'
import { MessagePage } from './message-page.tsx'

export const Pieces = () => (
  <div className="flex items-center gap-24">
    <SquareCryptoIcon talisoId="bitcoin" ticker="BTC" />
    <GradientFrame deg={90}>
      <p className="p-24">A frame that fades</p>
    </GradientFrame>
  </div>
)

export const Message = () => (
  <MessagePage icon={Warning} title="One thing to say" description="And what it means." />
)
