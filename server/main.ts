/*
 * Starts the server: gets the office's data, prints the login of a first administrator if one was
 * founded, then opens the office.
 */
import { found } from './admin/founding'
import { ownOffice } from './commands/own-office'
import { open } from './office/opening'

const office = ownOffice('MUHE_DATA sets another.')
const administrator = await found(office)
if (administrator) {
  console.log(`\nFirst administrator: login name ${administrator.dlm}, password ${administrator.password}`)
  console.log('The password is shown this once: write it down.\n')
}
await open(office)
