/** Takes a form with the one field `data`, and answers "cg" and the stored name without ".jpg", or "sb". */
export const portraitEndpoint = 'App_ashx/xt/yggltpx.ashx'

/** What `data` holds, as JSON in which two signs are written otherwise. */
export interface PortraitUpload {
  /** A JPEG as a data URL */
  img: string
  czbz: 'gxtx'
  /** The key of the user's sign-in */
  yhm: string
}

const plus = '02B52B52B0'
const ampersand = '1C25C25C21'

export const packed = (upload: PortraitUpload) =>
  JSON.stringify(upload).replaceAll('+', plus).replaceAll('&', ampersand)

export function unpacked(data: string): Partial<Record<keyof PortraitUpload, unknown>> {
  try {
    return { ...JSON.parse(data.replaceAll(ampersand, '&').replaceAll(plus, '+')) }
  } catch {
    return {}
  }
}
