import { storage } from '../platform/storage'

/** Set for a build whose server is not the one that serves the app, as in a native shell. */
const built: { webip?: string; webdk?: string } = {
  webip: import.meta.env.VITE_WEBIP,
  webdk: import.meta.env.VITE_WEBDK,
}

const standardPort = location.protocol === 'https:' ? '443' : '80'

/** The build's server: by default the one that served the app. */
const standard = built.webip
  ? { webip: built.webip, webdk: built.webdk ?? '60060' }
  : { webip: location.hostname, webdk: location.port || standardPort }

/** Writes the build's address into the settings, unless the user has typed another. */
export function settleServerAddress() {
  if (!storage.get<boolean>('typedServer')) storeServerAddress(standard.webip, standard.webdk)
}

export function typeServerAddress(webip: string, webdk: string) {
  storeServerAddress(webip, webdk)
  storage.set('typedServer', webip !== standard.webip || webdk !== standard.webdk)
}

function storeServerAddress(webip: string, webdk: string) {
  storage.set('webip', webip)
  storage.set('webdk', webdk)
}

/** Address and port, as staff lists send them so that the server can build photo addresses. */
export const ipdk = () => `${storage.get('webip')}:${storage.get('webdk')}`

/** Where operations and stored files are found: a change of the settings holds from the next use. */
export const baseAddress = () => `${location.protocol === 'https:' ? 'https' : 'http'}://${ipdk()}/`
