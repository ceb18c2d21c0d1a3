import { modules } from '../modules'
import { lockFolder } from '../office/lock'
import { Office } from '../office/office'
import { MissingKey } from '../office/secrets'
import { settings, stop } from '../office/settings'

/** The office of the settings, for this process alone. `advice` is for a keeper whose office is open elsewhere. */
export function ownOffice(advice: string): Office {
  const { dataFolder, secretsKey } = settings
  if (!lockFolder(dataFolder)) stop(`Another office is open with the data folder ${dataFolder}. ${advice}`)
  try {
    return new Office(dataFolder, modules, secretsKey)
  } catch (error) {
    if (!(error instanceof MissingKey)) throw error
    stop(`${error.message} Put the key back, or say with MUHE_SECRETS_KEY where it is.`)
  }
}
