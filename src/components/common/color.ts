/**
 * The colour field: across it runs from white to the pure hue, downwards to black. A place in it is given by two
 * fractions, a hue by one.
 */
export interface FieldPlace {
  hue: number
  across: number
  down: number
}

/** The colour of hue, saturation and lightness, each from 0 to 1, as "#RRGGBB". */
export function colorName(hue: number, saturation: number, lightness: number): string {
  const range = saturation * Math.min(lightness, 1 - lightness)
  const part = (offset: number) => {
    const at = (offset + hue * 12) % 12
    return Math.round(255 * (lightness - range * Math.max(-1, Math.min(at - 3, 9 - at, 1))))
  }
  return `#${[0, 8, 4].map(offset => part(offset).toString(16).padStart(2, '0')).join('')}`.toUpperCase()
}

function toHsl([red = 0, green = 0, blue = 0]: number[]): [hue: number, saturation: number, lightness: number] {
  const most = Math.max(red, green, blue)
  const range = most - Math.min(red, green, blue)
  const lightness = most - range / 2
  if (!range) return [0, 0, lightness]
  const sector =
    most === red
      ? ((green - blue) / range + 6) % 6
      : most === green
        ? (blue - red) / range + 2
        : (red - green) / range + 4
  return [sector / 6, range / (1 - Math.abs(2 * lightness - 1)), lightness]
}

/** Where a colour of the form #RGB or #RRGGBB lies; nothing for any other text. */
export function placeOf(color: string): FieldPlace | undefined {
  const digits = /^#((?:[\da-f]{3})+)$/i.exec(color)?.[1]
  if (!digits) return undefined
  const pairs = digits.length === 6 ? digits.match(/../g)! : [...digits.slice(0, 3)].map(digit => digit + digit)
  const [hue, across, lightness] = toHsl(pairs.map(pair => parseInt(pair, 16) / 255))
  return { hue, across, down: (1 - 0.5 * across - lightness) * (across + 1) }
}

export const lightnessAt = ({ across, down }: FieldPlace) => 1 - 0.5 * across - down / (across + 1)
