import { intlFormatDistance } from 'date-fns'
import { useDisplayLocale } from '#design/host/host.ts'
import { MediaImage } from '#design/norva/media/media-image.tsx'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

type Props = { manifest: KovaAppManifest; usedAt?: Date; onClick(): void }

export function AppRow({ manifest: { name, icon }, usedAt, onClick }: Props) {
  const locale = useDisplayLocale()
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex w-[300px] max-w-full cursor-pointer items-center gap-12 rounded-md bg-surface p-12 text-start outline-focus transition-colors hover:bg-surface-hover focus-visible:outline-2 active:bg-surface-pressed"
    >
      <MediaImage size={32} fallback={name} {...(icon && { src: icon })} />
      <span className="flex min-w-0 flex-col">
        <span className="truncate body-2-semi-bold text-base">{name}</span>
        {usedAt && (
          <span className="truncate body-3 text-muted">
            {intlFormatDistance(usedAt, new Date(), { locale })}
          </span>
        )}
      </span>
    </button>
  )
}
