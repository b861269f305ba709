import {
  Bolt,
  ChartPie,
  Coins,
  Devices,
  Home,
  Lock,
  QrCode,
  ShieldCheck,
  TransferHorizontal,
  User,
  Wallet,
} from '#design/norva/icons/icon-set.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { closeProductTour, isProductTourOpen } from './open-product-tour.ts'
import { markSeen, type Tour } from './tour.ts'
import { TourDialog } from './tour-dialog.tsx'

const tour: Tour = {
  id: 'product-tour',
  page: 'Product Tour',
  seen: 'productTourCompleted',
  slides: [
    {
      texts: 'productTour.slides.home',
      stepName: 'Your assets in one place',
      icons: [Home, Wallet, ChartPie],
    },
    {
      texts: 'productTour.slides.transfer',
      stepName: 'Receive and send',
      icons: [TransferHorizontal, QrCode, User],
    },
    {
      texts: 'productTour.slides.device',
      stepName: 'Your device has the last word',
      icons: [Devices, ShieldCheck, Lock],
    },
    {
      texts: 'productTour.slides.more',
      stepName: 'More to do with your assets',
      icons: [Bolt, Coins, ChartPie],
    },
  ],
}

/** How the wallet works, for whoever asks. It counts as done only at its end. */
export function PortfolioProductTour() {
  const dispatch = useAppDispatch()
  return (
    <TourDialog
      isOpen={useAppSelector(isProductTourOpen)}
      tour={tour}
      onClose={isCompleted => {
        if (isCompleted) dispatch(updateSettings(markSeen(tour)))
        dispatch(closeProductTour())
      }}
    />
  )
}
