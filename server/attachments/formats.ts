import { refuse } from '../office/refusals'

export const contentTypes = { jpg: 'image/jpeg', gif: 'image/gif', png: 'image/png' }

export type Format = keyof typeof contentTypes

/** A small file can unfold into more than the memory of the phone that shows it. */
const mostPixels = 50_000_000

/**
 * The format of a picture by its content: it begins as such a picture does and tells its size. One of more than
 * 50 megapixels is refused.
 */
export function formatOf(picture: Buffer): Format | undefined {
  if (picture.length < 24) return
  const start = picture.toString('latin1', 0, 16)
  if (/^GIF8[79]a/.test(start)) return sized('gif', pixelsOfGif(picture))
  if (start === '\x89PNG\r\n\x1a\n\0\0\0\rIHDR') return sized('png', pixelsOfPng(picture))
  if (start.startsWith('\xff\xd8')) return sized('jpg', pixelsOfJpeg(picture))
}

function sized(format: Format, pixels: number): Format | undefined {
  if (pixels > mostPixels) refuse('dy50')
  return pixels ? format : undefined
}

/** Walks past the extensions of a GIF to its first frame: browsers widen the canvas for one that doesn't fit. */
function pixelsOfGif(picture: Buffer): number {
  const colours = picture[10] & 0x80 ? 2 << (picture[10] & 7) : 0
  let at = 13 + 3 * colours
  while (picture[at] === 0x21) {
    for (at += 2; picture[at];) at += 1 + picture[at]
    at++
  }
  if (picture[at] !== 0x2c || at + 9 > picture.length) return 0
  const side = (axis: 0 | 2) =>
    Math.max(picture.readUInt16LE(6 + axis), picture.readUInt16LE(at + 1 + axis) + picture.readUInt16LE(at + 5 + axis))
  return side(0) * side(2)
}

/** Walks along the chunks of a PNG: one that is cut short never comes to its last. */
function pixelsOfPng(picture: Buffer): number {
  let hasData = false
  for (let at = 8; at + 12 <= picture.length; at += 12 + picture.readUInt32BE(at)) {
    const type = picture.toString('latin1', at + 4, at + 8)
    if (type === 'IEND') return hasData ? picture.readUInt32BE(16) * picture.readUInt32BE(20) : 0
    hasData ||= type === 'IDAT'
  }
  return 0
}

/** Walks along the segments of a JPEG to the frame header, which holds the size. */
function pixelsOfJpeg(picture: Buffer): number {
  for (let at = 2; at + 9 <= picture.length && picture[at] === 0xff;) {
    const marker = picture[at + 1]
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)
    if (isFrame) return picture.readUInt16BE(at + 5) * picture.readUInt16BE(at + 7)
    // Any number of 0xff may stand before a marker.
    at += marker === 0xff ? 1 : 2 + picture.readUInt16BE(at + 2)
  }
  return 0
}
