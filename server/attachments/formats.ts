export const contentTypes = { jpg: 'image/jpeg', gif: 'image/gif', png: 'image/png' }

export type Format = keyof typeof contentTypes

/** The format of a picture by its content: it begins as such a picture does and tells its size. */
export function formatOf(picture: Buffer): Format | undefined {
  if (picture.length < 24) return
  const start = picture.toString('latin1', 0, 16)
  if (/^GIF8[79]a/.test(start) && picture.readUInt16LE(6) && picture.readUInt16LE(8)) return 'gif'
  if (start === '\x89PNG\r\n\x1a\n\0\0\0\rIHDR' && picture.readUInt32BE(16) && picture.readUInt32BE(20)) return 'png'
  if (start.startsWith('\xff\xd8') && hasFrame(picture)) return 'jpg'
}

/** Walks along the segments of a JPEG to the frame header, which holds the size. */
function hasFrame(picture: Buffer): boolean {
  for (let at = 2; at + 9 <= picture.length && picture[at] === 0xff; ) {
    const marker = picture[at + 1]
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)
    if (isFrame) return picture.readUInt16BE(at + 7) > 0
    // Any number of 0xff may stand before a marker.
    at += marker === 0xff ? 1 : 2 + picture.readUInt16BE(at + 2)
  }
  return false
}
