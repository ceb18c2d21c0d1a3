// Draws the app's pictures into phone/public/static. Run it before a build: it does nothing while they are up to date.

import { mkdirSync, statSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'
import { appIcon, banner, emptyTray, logo, mapPin } from './pictures/drawings.mjs'

/**
 * An ES module has no `require` of its own. This one looks packages up from this file's place,
 * whatever folder the command runs in.
 */
const require = createRequire(import.meta.url)
/**
 * The path is kept apart from the content, because the file's time of change is needed below as
 * well.
 */
const iconSet = require.resolve('@iconify-json/ph/icons.json')
const { icons } = require(iconSet)

/** An icon's shapes on their 256 x 256 grid, in the `color` of the element around them. */
function shapes(icon) {
  // Stops at a misspelt name while `pictures` is being put together, so before any file is
  // written. `tile` adds its ending first: for `cake` the message names `cake-duotone`.
  if (!icons[icon]) throw new Error(`No icon is called ${icon}`)
  // Only the inner markup, without an `<svg>` around it: the caller supplies that, and brings the
  // 256 grid to its own size.
  return icons[icon].body
}

/** A bare icon, shown at 24 px. */
const glyph = (icon, color) => `
  <svg xmlns="http://www.w3.org/2000/svg" width="72" height="72" viewBox="0 0 256 256">
    <g color="${color}">${shapes(icon)}</g>
  </svg>`

/** A white icon on a rounded tile: the entry pictures of the tab homes. */
const tile = (icon, [top, bottom]) => `
  <svg xmlns="http://www.w3.org/2000/svg" width="144" height="144">
    <defs><linearGradient id="ground" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient></defs>
    <rect width="144" height="144" rx="40" fill="url(#ground)"/>
    <g color="#fff" transform="translate(28 28) scale(${88 / 256})">${shapes(`${icon}-duotone`).replace('opacity=".2"', 'opacity=".36"')}</g>
  </svg>`

// One hue for each domain, from the tile's top to its bottom.
const attendance = ['#3cc0ff', '#0c9cf0']
/**
 * `tile` takes the pair by position, top first. The lower colour also paints `tree/user` on its
 * own, so a change here shows there too.
 */
const staff = ['#38d3c2', '#12b0a4']
const services = ['#ffa562', '#f97b35']
const messages = ['#ff8f8a', '#f4605f']
const documents = ['#7ea0ff', '#4f74f3']
const finance = ['#fdc044', '#f0980c']
const plans = ['#ab92ff', '#8163ee']
const system = ['#8ba6cd', '#5f7eaa']

/**
 * A tab has two pictures: the outline in grey, and under the same name with `jh` added the filled
 * shape in blue.
 */
const tabGrey = '#8F8F94'
const tabBlue = '#0E12E6'
/**
 * The sky of the banner has the same blue as its middle stop, written out in drawings.mjs, so a
 * change here doesn't reach it.
 */
const brandBlue = '#0faeff'

/**
 * Each key is a path below the static folder without its ending, and each value a finished SVG
 * text. All the texts are made on every run, even when nothing is drawn afterwards. Taking an
 * entry out leaves its PNG on the disk.
 */
const pictures = {
  'rs/qj': tile('calendar-dots', attendance),
  'rs/jb': tile('moon-stars', attendance),
  'rs/kq': tile('clock-user', attendance),
  'rs/ygsp': tile('user-check', staff),
  'rs/cl': tile('car-profile', services),
  'rs/cg': tile('shopping-cart', services),

  'gr/grxx': tile('identification-card', staff),
  'gr/ygsr': tile('cake', staff),
  'gr/yz': tile('stamp', services),
  'gr/xgmm': tile('lock-key', system),
  'gr/zxxt': tile('sign-out', system),

  'tz/tz': tile('megaphone', messages),
  'tz/gw': tile('file-text', messages),
  'tz/gwlb': tile('tag', messages),
  'tz/gwqx': tile('key', system),

  'wd/wd': tile('folder-open', documents),
  'cw/jcsj': tile('clipboard-text', documents),
  'cw/bx': tile('coins', finance),

  'jh/mhjt': tile('city', plans),
  'jh/gs': tile('building-office', plans),
  'jh/bm': tile('users-three', plans),
  'jh/gr': tile('user', plans),

  'xt/bm': tile('tree-structure', staff),
  'xt/gw': tile('office-chair', staff),
  'xt/yg': tile('users', staff),
  'xt/lg': tile('user-circle-dashed', staff), // people outside the staff: those who left, and customers
  'xt/zgbm': tile('user-gear', staff),
  'xt/xt1': tile('briefcase', services),

  'img/tabbar/tab_gr': glyph('user', tabGrey),
  'img/tabbar/tab_grjh': glyph('user-fill', tabBlue),
  'img/tabbar/tab_yy': glyph('squares-four', tabGrey),
  'img/tabbar/tab_yyjh': glyph('squares-four-fill', tabBlue),
  'img/tabbar/tab_sp': glyph('seal-check', tabGrey),
  'img/tabbar/tab_spjh': glyph('seal-check-fill', tabBlue),
  'img/tabbar/tab_cx': glyph('magnifying-glass', tabGrey),
  'img/tabbar/tab_cxjh': glyph('magnifying-glass-fill', tabBlue),
  'img/tabbar/tab_xt': glyph('gear-six', tabGrey),
  'img/tabbar/tab_xtjh': glyph('gear-six-fill', tabBlue),

  'img/mh': banner,
  'img/head': logo,
  'img/yh': glyph('user-duotone', brandBlue),
  'img/mm': glyph('lock-key-duotone', brandBlue),
  'img/no_data_found': emptyTray,
  'img/location': mapPin,
  'img/app-192': appIcon(192, 112),
  'img/app-512': appIcon(512, 112),
  'img/app-maskable-512': appIcon(512, 0),

  'tree/defaultIcon': glyph('caret-circle-right-duotone', brandBlue),
  'tree/currentIcon': glyph('caret-circle-down-duotone', brandBlue),
  'tree/i3': glyph('users-three-duotone', tabGrey),
  'tree/user': glyph('user-circle-duotone', staff[1]),
}

/**
 * Starts from this file and not from the working folder: `rs/qj` becomes
 * `phone/public/static/rs/qj.png` beside `tools`.
 */
const fileOf = (name) => fileURLToPath(new URL(`../phone/public/static/${name}.png`, import.meta.url))
/**
 * A file that doesn't exist counts as changed at 0, older than every source, and so its picture
 * gets drawn. Other errors of `stat` still throw.
 */
const changedAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

/**
 * Whatever the look of a picture depends on here: the table above, the drawings and the icons.
 * Another module with drawings has to be added, or its changes would redraw nothing.
 */
const sources = [
  fileURLToPath(import.meta.url),
  fileURLToPath(new URL('pictures/drawings.mjs', import.meta.url)),
  iconSet,
]
/**
 * The latest change counts for every picture, since nothing records which source a picture came
 * from. With sources changed at 100, 300 and 200, a picture of 250 is drawn again, even if only
 * the one of 300 is foreign to it.
 */
const newestSource = Math.max(...sources.map(changedAt))

/**
 * An equal time counts as outdated, because it can't tell which of the two was written first. A
 * picture drawn now is newer than the sources, so the next run passes over it.
 */
const outdated = Object.entries(pictures).filter(([name]) => changedAt(fileOf(name)) <= newestSource)
// Pictures are written one by one. If one throws, those before it stay and are up to date, and the
// next run goes on with the rest. The failed exit code also makes `ensureBuilt` stop before it
// builds.
for (const [name, svg] of outdated) {
  // Keys bring their own folders, such as `img/tabbar`. With `recursive`, a folder that is already
  // there is no error.
  mkdirSync(dirname(fileOf(name)), { recursive: true })
  // The `width` and `height` of the SVG give the size in pixels: a `glyph` comes out at 72 x 72,
  // three for each of its 24. No picture holds text, so system fonts needn't be loaded.
  writeFileSync(fileOf(name), new Resvg(svg, { font: { loadSystemFonts: false } }).render().asPng())
}
if (outdated.length) console.log(`Drew ${outdated.length} pictures`)
