import manifest from '../manifest.json'
import { restartAt } from '../pages'
import { canRenew, hasNetwork, install, quit, renewsThrough, restart } from '../platform/device'
import { inform, underCover } from '../platform/feedback'
import { call, callQuietly, tellUnreachable } from './backend'
import { baseAddress } from './server-address'

/**
 * Asks the server whether this version is still current. When it isn't, the user is asked to upgrade, and
 * `installed` tells him the end of it. False means that whatever waited for the check must not go on.
 */
export async function versionIsCurrent(installed: string, { loading }: { loading?: string } = {}): Promise<boolean> {
  if (!hasNetwork()) {
    if (await agrees('网络未连接，请核实！', '确定')) quit()
    return false
  }
  const version = { ver: manifest.versionName }
  const offers = loading
    ? await call('xt/yhx', 'getappbanben', version, { loading })
    : (await callQuietly('xt/yhx', 'getappbanben', version)).body
  if (!offers) {
    tellUnreachable()
    return false
  }
  const offer = offers[0]
  if (offer?.cg !== '1' || !(await canRenew(manifest.versionName))) return true
  if (await agrees('检查到版本更新，请升级。', '确定升级')) await upgrade(offer.wjm, installed)
  return false
}

let asking = false

/** Asks, unless the question of an earlier check is still open. */
async function agrees(question: string, confirm: string): Promise<boolean> {
  if (asking) return false
  asking = true
  const agreed = await inform(question, { title: '系统消息', confirm })
  asking = false
  return agreed
}

async function upgrade(wjm: string, installed: string) {
  if (renewsThrough() === 'store') return restartAt('pages/login/wbwy')
  const file = await underCover(download(`${baseAddress()}appwgt/${wjm}`), '下载升级文件...')
  const failure = file ? await underCover(installSigned(file), '安装升级文件...') : '下载失败！'
  await inform(failure ?? installed)
  restart()
}

async function download(address: string): Promise<Uint8Array | undefined> {
  try {
    const reply = await fetch(address)
    if (reply.ok) return new Uint8Array(await reply.arrayBuffer())
  } catch {
    // Told by the missing file
  }
}

/** Installs the package and returns nothing, or returns why it could not. */
async function installSigned(file: Uint8Array): Promise<string | undefined> {
  try {
    const { signedContent } = await import('./signature')
    const content = signedContent(file)
    if (!content) return '安装升级文件失败[-1]：安装包签名无效'
    await install(content)
  } catch (error) {
    return `安装升级文件失败[-2]：${(error as Error).message}`
  }
}
