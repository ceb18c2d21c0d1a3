import { resolve } from 'node:path'

// The office's days begin where the group works, though a server's own clock often runs on UTC.
process.env.TZ ??= 'Asia/Shanghai'

/** What a deployment decides, each with a default that works on the first start. */
export const settings = {
  host: process.env.MUHE_HOST ?? '0.0.0.0',
  port: Number(process.env.MUHE_PORT ?? 60060),
  /** Holds the database and every stored file: back up this folder. */
  dataFolder: resolve(process.env.MUHE_DATA ?? 'data'),
}
