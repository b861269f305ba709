import {
  Children,
  type ComponentPropsWithRef,
  isValidElement,
  type ReactElement,
  type ReactNode,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { createPart } from '#design/norva/surfaces/create-part.ts'
import { SlidesContext, type SlidesPosition } from './slides-context.ts'

type Props = {
  /** One `Slides.Content`, and around it indicators and footers. Nothing else is drawn. */
  children: ReactNode
  onSlideChange?(index: number): void
  initialSlideIndex?: number
  className?: string
}

/** Shows one slide after the other. */
export function Slides({ children, onSlideChange, initialSlideIndex = 0, className }: Props) {
  const parts = Children.toArray(children).filter(isPart)
  const content = parts.find(({ type }) => type === Content) as ReactElement<ContentProps>
  const slides = Children.toArray(content?.props.children)
  const totalSlides = slides.length
  const [initialIndex] = useState(() => Math.max(0, Math.min(initialSlideIndex, totalSlides - 1)))
  const [currentIndex, setCurrentIndex] = useState(initialIndex)
  const slide = useRef<HTMLDivElement>(null)
  const displayedIndex = useDisplayedIndex(currentIndex, slide)

  function goToSlide(index: number) {
    if (index < 0 || index >= totalSlides || index === currentIndex) return
    setCurrentIndex(index)
    onSlideChange?.(index)
  }
  const position: SlidesPosition = {
    currentIndex,
    displayedIndex,
    totalSlides,
    initialIndex,
    goToSlide,
    goToNext: () => goToSlide(currentIndex + 1),
    goToPrevious: () => goToSlide(currentIndex - 1),
  }

  const exit =
    currentIndex > displayedIndex ? 'animate-slide-out-to-left' : 'animate-slide-out-to-right'
  return (
    <SlidesContext value={position}>
      <div className={cn('flex min-h-0 grow flex-col', className)}>
        {parts.map(part =>
          part === content ? (
            <div
              key="content"
              className={cn('grid min-h-0 grow overflow-hidden', content.props.className)}
              style={content.props.style}
            >
              <div
                ref={slide}
                className={cn(
                  'min-h-0 min-w-0 motion-reduce:animate-none',
                  currentIndex !== displayedIndex && exit,
                )}
              >
                {slides[displayedIndex]}
              </div>
            </div>
          ) : (
            part
          ),
        )}
      </div>
    </SlidesContext>
  )
}

/** The slide on screen leaves before the next one comes; where nothing moves, at once. */
function useDisplayedIndex(currentIndex: number, slide: RefObject<HTMLElement | null>): number {
  const [displayedIndex, setDisplayedIndex] = useState(currentIndex)
  useLayoutEffect(() => {
    if (currentIndex === displayedIndex) return
    const motions = slide.current?.getAnimations?.() ?? []
    if (motions.length === 0) return setDisplayedIndex(currentIndex)
    let isWanted = true
    void Promise.allSettled(motions.map(({ finished }) => finished)).then(() => {
      if (isWanted) setDisplayedIndex(currentIndex)
    })
    return () => {
      isWanted = false
    }
  }, [currentIndex, displayedIndex, slide])
  return displayedIndex
}

type ContentProps = Pick<ComponentPropsWithRef<'div'>, 'children' | 'className' | 'style'>

/** Its children are the slides. `Slides` draws them. */
const Content = (_: ContentProps): ReactNode => null
const ProgressIndicator = createPart('div', 'shrink-0')
const Footer = createPart('div', 'shrink-0')

const isPart = (child: ReactNode): child is ReactElement =>
  isValidElement(child) && [Content, ProgressIndicator, Footer].some(part => part === child.type)

Slides.Content = Object.assign(Content, { Item: createPart('div', 'size-full min-h-0') })
Slides.ProgressIndicator = ProgressIndicator
Slides.Footer = Footer
