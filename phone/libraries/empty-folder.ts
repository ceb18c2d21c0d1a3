/** No screen adds files, so a keeper's empty list says who does. */
export const emptyFolder = '暂无文件，请系统管理员将文件放入服务器上此文件夹的目录'
