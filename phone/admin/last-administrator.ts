/** What "gly" means: the change would have left nobody who can give rights. */
export const lastAdministrator = '至少须保留一名可管理企业员工的管理员'
