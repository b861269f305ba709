import { useState } from 'react'
import { styled } from 'styled-components'

export type PlatformAppIconProps = {
  /** In pixels. */
  size: number
  icon?: string | null | undefined
  name: string
  disabled?: boolean | undefined
}

/** The picture of an embedded app; its first letter until that has loaded. */
export function PlatformAppIcon({ size, icon, name, disabled }: PlatformAppIconProps) {
  const [loaded, setLoaded] = useState('')
  const letter = [...name.trim()][0]?.toUpperCase()
  return (
    <Square aria-hidden style={{ width: size, height: size, fontSize: size / 2 }} $grey={disabled}>
      {letter}
      {icon && (
        <Picture
          src={icon}
          alt=""
          style={{ opacity: loaded === icon ? 1 : 0 }}
          onLoad={() => setLoaded(icon)}
        />
      )}
    </Square>
  )
}

const Square = styled.div<{ $grey: boolean | undefined }>`
  position: relative;
  display: flex;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  overflow: hidden;
  border-radius: 8px;
  background: ${({ theme }) => theme.colors.background.card};
  color: ${({ theme }) => theme.colors.neutral.c100};
  font-weight: 700;
  font-family: Inter, Arial;
  line-height: 1;
  filter: ${({ $grey }) => ($grey ? 'grayscale(1)' : 'none')};

  &::after {
    position: absolute;
    inset: 0;
    border-radius: inherit;
    box-shadow: inset 0 0 0 1px ${({ theme }) => theme.colors.divider};
    content: "";
  }
`

const Picture = styled.img`
  position: absolute;
  width: 100%;
  height: 100%;
  object-fit: cover;
`
