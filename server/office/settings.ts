import { resolve } from 'node:path'

/** What a deployment decides, each with a default that works on the first start. */
export const settings = {
  host: process.env.MUHE_HOST ?? '0.0.0.0',
  port: Number(process.env.MUHE_PORT ?? 60060),
  /** Holds the database and every stored file: back up this folder. */
  dataFolder: resolve(process.env.MUHE_DATA ?? 'data'),
}
