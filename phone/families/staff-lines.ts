import type { StaffRow } from '../../wire/admin/staff'

/** Where an employee works, as staff lists say it below his name. */
export const staffLines = ({ bmmc, gwmc, fgwmcstr }: StaffRow) => [gwmc ? `${bmmc}-${gwmc}` : bmmc, fgwmcstr]
