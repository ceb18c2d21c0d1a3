import { found } from './admin/founding'
import { modules } from './modules'
import { lockFolder } from './office/lock'
import { Office } from './office/office'
import { open } from './office/opening'
import { MissingKey } from './office/secrets'
import { settings } from './office/settings'

lockFolder(settings.dataFolder)
const office = unlock()
const administrator = await found(office)
if (administrator) {
  console.log(`\nFirst administrator: login name ${administrator.dlm}, password ${administrator.password}`)
  console.log('The password is shown this once: write it down.\n')
}
await open(office)

function unlock() {
  try {
    return new Office(settings.dataFolder, modules, settings.secretsKey)
  } catch (error) {
    if (!(error instanceof MissingKey)) throw error
    console.error(`${error.message} Put the key back, or say with MUHE_SECRETS_KEY where it is.`)
    process.exit(1)
  }
}
