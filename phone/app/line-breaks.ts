import { lineBreak as marker } from '../../wire/operation'

/** Texts travel on one line, with a marker for each line break. */
export const withLineBreaks = (text: string) => text.replaceAll(marker, '\r\n')
export const withMarkers = (text: string) => text.replace(/\r\n|\n/g, marker)
/** The same, with a blank for each character of other white space */
export const asSent = (text: string) => withMarkers(text).replace(/\s/g, ' ')
