import manifest from '../manifest.json'

/** Address of one of the app's own pictures. A new version of the app asks for them anew. */
export const picture = (path: string) => `./static/${path}?${manifest.versionName}`
