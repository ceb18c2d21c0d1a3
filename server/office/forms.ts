import { parse } from 'node:querystring'
import { TurnedAway } from './refusals'

/** Far more than any operation has. A value may be as long as the whole body, a megabyte. */
const mostFields = 1000

const [ampersand, plus, blank] = Buffer.from('&+ ')

/**
 * The fields of a form. Anybody can send one, so none may take long to read: countless fields would, and so would
 * countless "+", which the parser is slow to turn into blanks.
 */
export function parseForm(text: string) {
  // A poll is too short for either.
  if (text.length < mostFields) return parse(text)
  const bytes = Buffer.from(text)
  let fields = 1
  for (let at = 0; at < bytes.length; at++) {
    if (bytes[at] === plus) bytes[at] = blank
    else if (bytes[at] === ampersand && ++fields > mostFields) throw new TurnedAway(400, 'too many fields')
  }
  return parse(bytes.toString(), '&', '=', { maxKeys: mostFields })
}
