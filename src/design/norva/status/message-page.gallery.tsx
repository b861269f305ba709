import { Warning } from '#design/norva/icons/icon-set.tsx'
import { SquareCryptoIcon } from '../media/square-crypto-icon.tsx'
import { MessagePage } from './message-page.tsx'

export const Pieces = () => (
  <div className="flex items-center gap-24">
    <SquareCryptoIcon talisoId="bitcoin" ticker="BTC" />
  </div>
)

export const Message = () => (
  <MessagePage icon={Warning} title="One thing to say" description="And what it means." />
)
