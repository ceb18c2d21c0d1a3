// A thread that makes slow hashes, one after the other.

import { scryptSync } from 'node:crypto'
import { parentPort } from 'node:worker_threads'

parentPort.on('message', ({ password, salt }) => parentPort.postMessage(scryptSync(password, salt, 32)))
