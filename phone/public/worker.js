// Keeps the app's own files, so that it opens without a network, and shows its notifications. Whatever else the
// app asks for, answers and stored files, goes past it.

/** Filled in by the build: its name, the script that its page begins with, and all its files */
const build = { name: '', entry: '', files: [] }

const page = new URL('./', location).href
const files = new Set(build.files.map((file) => new URL(file, page).href))
const cacheName = `app-${build.name}`

self.addEventListener('install', (event) => {
  // Where a browser can, it doesn't even wake the worker for an operation.
  event.addRoutes?.({ condition: { requestMethod: 'POST' }, source: 'network' }).catch(() => {})
  event.waitUntil(keepWhole().then(() => self.skipWaiting()))
})

/** Fails unless it gets every file. The earlier version then stays, and the browser tries again at the next start. */
async function keepWhole() {
  const cache = await caches.open(cacheName)
  // One after the other: the user is on the same line.
  for (const file of files) await cache.add(file)
  const reply = await fetch(page, { cache: 'no-cache' })
  if (!reply.ok || !(await reply.clone().text()).includes(build.entry)) throw new Error('The office has another build')
  await cache.put(page, reply)
}

self.addEventListener('activate', (event) => event.waitUntil(dropOthers()))

async function dropOthers() {
  for (const name of await caches.keys()) if (name.startsWith('app-') && name !== cacheName) await caches.delete(name)
}

self.addEventListener('fetch', (event) => {
  const { request } = event
  if (request.method !== 'GET') return
  if (files.has(request.url)) event.respondWith(kept(request.url).then((file) => file ?? fetch(request)))
  else if (request.url.replace(/(index\.html)?([?#].*)?$/, '') === page) event.respondWith(newestPage(request))
})

const kept = (address) => caches.match(address, { cacheName, ignoreVary: true }).catch(() => {})

/** The page says which version runs, so it is the office's whenever the office answers. */
async function newestPage(request) {
  const reply = await fetch(request).catch(() => Response.error())
  const isOutage = reply.type === 'error' || reply.status >= 500
  return (isOutage && (await kept(page))) || reply
}

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  const windows = self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  event.waitUntil(windows.then(([first]) => first?.focus() ?? self.clients.openWindow('./')))
})
