// The pictures that no icon set has: our logo, the login banner, the empty tray and the map pin.
// All of it is shapes: the build machine may have no font.

/** The character 禾 as a young rice plant, 110 x 130, in the two given paints. */
const plant = (leaves, ear) => `
  <path fill="${ear}" d="M92 4C64 4 38 11 24 30C52 33 78 25 92 4Z"/>
  <path fill="${leaves}" d="
    M51 37Q55 36.5 59 35.5V122a4 4 0 0 1-8 0Z
    M47 60C42 46 22 42 4 50C14 63 34 67 47 60Z
    M63 60C68 46 88 42 106 50C96 63 76 67 63 60Z
    M47 69C26 71 10 87 10 113C32 111 46 95 47 69Z
    M63 69C84 71 100 87 100 113C78 111 64 95 63 69Z"/>`

/**
 * Has the size of `plant`'s own grid, so the shapes need no scaling. The gradients reach `plant`
 * as `url(#…)` paints, and their ids must match the two arguments. Each gradient spans the box of
 * the path that it fills: stalk and leaves are one path and share a single run from light at the
 * top to dark at the foot, instead of each leaf starting anew. The ear's gradient runs from the
 * lower left to the upper right, so that its tip is lightest. `banner` uses the id `ear` for
 * something else, which is no clash while each picture is rendered as a document of its own.
 */
export const logo = `<svg xmlns="http://www.w3.org/2000/svg" width="110" height="130">
  <defs>
    <linearGradient id="leaves" x2="0" y2="1"><stop stop-color="#2cc3ff"/><stop offset="1" stop-color="#1273ee"/></linearGradient>
    <linearGradient id="ear" y1="1" y2="0"><stop stop-color="#1fb98a"/><stop offset="1" stop-color="#6fe3a4"/></linearGradient>
  </defs>${plant('url(#leaves)', 'url(#ear)')}
</svg>`

/** The logo on a blue ground. Launchers may cut the icon to a circle: the plant stays within the middle 80 %. */
export const appIcon = (
  size,
  cornerRadius,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 512 512">
  <defs>
    <linearGradient id="ground" x2="0" y2="1"><stop stop-color="#2cbcff"/><stop offset="1" stop-color="#0c7ff0"/></linearGradient>
  </defs>
  <rect width="512" height="512" rx="${cornerRadius}" fill="url(#ground)"/>
  <g transform="translate(113 89) scale(2.6)">${plant('#fff', '#b9f5c8')}
  </g>
</svg>`

/** Morning over a rice field, with the name 沐禾办公. */
export const banner = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="260">
  <defs>
    <linearGradient id="sky" x2="0.35" y2="1"><stop stop-color="#0b84ea"/><stop offset="0.6" stop-color="#0faeff"/><stop offset="1" stop-color="#8fe2ff"/></linearGradient>
    <path id="kernel" d="M0 0C6 -5 6 -15 0 -23C-6 -15 -6 -5 0 0Z"/>
    <g id="ear" fill="currentColor">
      <path d="M0 0C-8 -80 0 -165 84 -158" fill="none" stroke="currentColor" stroke-width="3.5" stroke-linecap="round"/>
      <use href="#kernel" transform="translate(2.8 -96.3) rotate(-23)"/>
      <use href="#kernel" transform="translate(4.7 -103.2) rotate(49)"/>
      <use href="#kernel" transform="translate(7.7 -112.1) rotate(-15)"/>
      <use href="#kernel" transform="translate(10.3 -118.2) rotate(57)"/>
      <use href="#kernel" transform="translate(14.4 -126.1) rotate(-5)"/>
      <use href="#kernel" transform="translate(17.8 -131.4) rotate(67)"/>
      <use href="#kernel" transform="translate(23.2 -138) rotate(7) scale(0.9)"/>
      <use href="#kernel" transform="translate(27.6 -142.3) rotate(79) scale(0.9)"/>
      <use href="#kernel" transform="translate(34.2 -147.5) rotate(20) scale(0.9)"/>
      <use href="#kernel" transform="translate(39.7 -150.7) rotate(92) scale(0.9)"/>
      <use href="#kernel" transform="translate(47.8 -154.2) rotate(35) scale(0.9)"/>
      <use href="#kernel" transform="translate(54.3 -156.1) rotate(107) scale(0.9)"/>
      <use href="#kernel" transform="translate(64 -157.8) rotate(48) scale(0.8)"/>
      <use href="#kernel" transform="translate(71.8 -158.4) rotate(120) scale(0.8)"/>
      <use href="#kernel" transform="translate(84 -158) rotate(95) scale(.8)"/>
    </g>
  </defs>
  <rect width="600" height="260" fill="url(#sky)"/>
  <g fill="#fff">
    <circle cx="486" cy="96" r="128" opacity=".07"/>
    <circle cx="486" cy="96" r="90" opacity=".1"/>
    <circle cx="486" cy="96" r="52" opacity=".92"/>
  </g>
  <path d="M0 196C90 160 190 168 300 190S500 208 600 160V260H0Z" fill="#0a8fe6" opacity=".4"/>
  <path d="M0 222C120 188 220 212 330 216S520 190 600 196V260H0Z" fill="#2ccb9f"/>
  <use href="#ear" transform="translate(466 252)" color="#ffc845"/>
  <use href="#ear" transform="translate(444 258) rotate(-4) scale(-.56 .56)" color="#ffe08a"/>
  <use href="#ear" transform="translate(514 258) rotate(3) scale(.64)" color="#ffe08a"/>
  <path d="M0 242C140 220 260 242 380 238S540 222 600 228V260H0Z" fill="#12a687"/>
  <g transform="translate(36 74) scale(.74)" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" stroke-linejoin="round">
    <path d="M11 13l13 9M3 42l13 8M6 92Q16 81 23 65M38 32H96M67 9V93M64 36Q56 62 34 78M70 36Q78 62 98 78"/>
    <path transform="translate(118)" d="M78 9Q52 20 22 21M8 42H92M50 18V93M46 45Q36 68 8 83M54 45Q64 68 92 83"/>
    <path transform="translate(235)" d="M20 32H74Q73 74 68 84Q64 92 52 86M45 10V30Q44 68 16 90M17 50L8 68M86 48L94 66"/>
    <path transform="translate(353)" d="M36 12Q30 36 8 52M64 12Q70 36 92 52M50 42Q40 66 24 82L76 78M64 60L82 90"/>
  </g>
</svg>`

/** An empty tray, shown in place of a list without rows. */
export const emptyTray = `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="180">
  <ellipse cx="128" cy="158" rx="100" ry="14" fill="#e6eef7"/>
  <path d="M84 100V38q0-8 8-8h72q8 0 8 8v62" fill="none" stroke="#b5cde6" stroke-width="4" stroke-linecap="round" stroke-dasharray="9 9"/>
  <path d="M52 96h42q6 0 8 6q4 12 14 12h24q10 0 14-12q2-6 8-6h42l8 8v44q0 10-10 10H54q-10 0-10-10v-44Z" fill="#d3e5f7"/>
  <path d="M44 112h44q6 0 8 5q5 13 18 13h28q13 0 18-13q2-5 8-5h44v36q0 10-10 10H54q-10 0-10-10Z" fill="#b5d2ef"/>
  <path d="M212 38v16M204 46h16M50 54v12M44 60h12" stroke="#b5d2ef" stroke-width="4" stroke-linecap="round"/>
</svg>`

/** A map pin whose tip is the middle of the lower edge. */
export const mapPin = `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="80">
  <defs>
    <linearGradient id="pin" x2="0" y2="1"><stop stop-color="#ff7d6b"/><stop offset="1" stop-color="#f0433f"/></linearGradient>
  </defs>
  <path d="M32 80C22 64 5 49 5 30a27 27 0 0 1 54 0C59 49 42 64 32 80Z" fill="url(#pin)"/>
  <circle cx="32" cy="30" r="11" fill="#fff"/>
</svg>`
