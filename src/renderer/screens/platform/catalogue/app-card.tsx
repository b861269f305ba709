import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import { MediaImage } from '#design/norva/media/media-image.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { localizeManifestText } from '#wallet-api/manifests/manifest-text.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

type Props = { manifest: KovaAppManifest; onClick(): void }

/** An app that is still to come cannot be opened. */
export function AppCard({ manifest, onClick }: Props) {
  const { name, icon, branch, url, highlight, content } = manifest
  const { t, i18n } = useTranslation()
  const read = (text: Record<string, string> | undefined) =>
    text && localizeManifestText(text, i18n.language)
  const cta = read(content.cta)
  const muted = highlight ? 'text-on-accent' : 'text-muted'
  return (
    <KitCard
      disabled={branch === 'soon'}
      onClick={onClick}
      className={cn(
        'h-full p-16',
        highlight && 'bg-accent text-on-accent hover:bg-accent-hover active:bg-accent-pressed',
      )}
    >
      <KitCardHeader>
        <MediaImage size={40} fallback={name} {...(icon && { src: icon })} />
        <div className="min-w-0 grow">
          <div className="flex items-center gap-8">
            <h2 className="truncate body-1-semi-bold">{name}</h2>
            {branch !== 'stable' && (
              <Tag size="sm" appearance="gray" label={t(`platform.catalog.branch.${branch}`)} />
            )}
          </div>
          <p className={cn('truncate body-3', muted)}>
            {read(content.subtitle) || (URL.canParse(url) ? new URL(url).hostname : url)}
          </p>
        </div>
      </KitCardHeader>
      <p className={cn('line-clamp-3 body-2', muted)}>{read(content.shortDescription)}</p>
      {cta && (
        <span className="mt-auto hidden w-fit rounded-full bg-muted-transparent px-12 py-4 body-3 md:inline-block">
          {cta}
        </span>
      )}
    </KitCard>
  )
}
