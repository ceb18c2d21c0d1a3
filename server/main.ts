import { found } from './admin/founding'
import { modules } from './modules'
import { lockFolder } from './office/lock'
import { Office } from './office/office'
import { open } from './office/opening'
import { settings } from './office/settings'

lockFolder(settings.dataFolder)
const office = new Office(settings.dataFolder, modules)
const administrator = await found(office)
if (administrator) {
  console.log(`\nFirst administrator: login name ${administrator.dlm}, password ${administrator.password}`)
  console.log('The password is shown this once: write it down.\n')
}
await open(office)
