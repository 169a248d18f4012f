// `node e2e/bench/memory.mjs` walks through the admin area ten times in one tab and prints the script memory. The demo
// API and the built server must be running, the latter on PORT (4300). With SNAPSHOTS set to a folder, it saves the
// first and the last heap there, to compare in Chromium's tools.
//
// The browser compiles more of the application to machine code with every round, which is no leak. So the growth is
// given with and without compiled code, and the script fails if the latter exceeds 20 %.
import { writeFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';
import { MenuWalk } from '../menu-walk.ts';
import { origin } from './first-paint.mjs';

const rounds = Number(process.env.ROUNDS ?? 10);
const allowedGrowth = 0.2;

const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ baseURL: origin, viewport: { width: 1280, height: 800 }, locale: 'es-ES' });
const devTools = await page.context().newCDPSession(page);

async function signIn() {
  const data = { username: 'adm1', clubId: '1' };
  const session = await (await page.request.post(`${deployment.api.URL}/dev/sessions`, { data })).text();
  await page.goto('/assets/img/icon.png');
  await page.evaluate((values) => void Object.assign(localStorage, values), {
    currentUser: session,
    current_club_id: '1',
    cookies_acceptance: '{"status":"accepted"}',
  });
}

/** Follows every menu entry and tab, opens one record of each kind that has tabs, and ends on the dashboard. */
async function walkOnce(walk) {
  const menu = page.locator('fuse-navigation:visible');
  walk.followed.clear();
  await walk.followMenu(menu);
  for (const list of ['users/database', 'registrations/list', 'registrations/requests']) {
    await walk.follow(menu, `/es/admin/${list}`);
    await walk.openFirstRecord();
  }
  await walk.follow(menu, '/es/admin/home');
}

async function measure() {
  // Objects that hold DOM nodes go in a later collection than those nodes.
  for (let pass = 0; pass < 3; pass++) await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  return { usedSize, ...(await devTools.send('Memory.getDOMCounters')) };
}

/** Returns the bytes of compiled code in the heap, which only a snapshot tells. */
async function measureCode(round) {
  const chunks = [];
  const keep = ({ chunk }) => chunks.push(chunk);
  devTools.on('HeapProfiler.addHeapSnapshotChunk', keep);
  await devTools.send('HeapProfiler.takeHeapSnapshot');
  devTools.off('HeapProfiler.addHeapSnapshotChunk', keep);
  if (process.env.SNAPSHOTS) await writeFile(`${process.env.SNAPSHOTS}/round-${round}.heapsnapshot`, chunks);

  const { snapshot, nodes } = JSON.parse(chunks.join(''));
  const fields = snapshot.meta.node_fields;
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')];
  const code = snapshot.meta.node_types[type].indexOf('code');
  let bytes = 0;
  for (let at = 0; at < nodes.length; at += fields.length) if (nodes[at + type] === code) bytes += nodes[at + size];
  return bytes;
}

const megabytes = (bytes) => `${(bytes / 1e6).toFixed(2)} MB`;

function reportGrowth(name, first, last) {
  const growth = last / first - 1;
  console.log(`${name}: from ${megabytes(first)} to ${megabytes(last)}, ${(growth * 100).toFixed(1)} %`);
  return growth;
}

await signIn();
const walk = new MenuWalk(page);
await walk.start('/es/admin');
const heaps = [];
for (let round = 1; round <= rounds; round++) {
  await walkOnce(walk);
  const { usedSize, nodes, jsEventListeners } = await measure();
  const memory = `${megabytes(usedSize)}, ${nodes} nodes, ${jsEventListeners} listeners`;
  console.log(`Round ${round}, ${walk.followed.size} screens: ${memory}`);
  if (round === 1 || round === rounds) heaps.push({ all: usedSize, data: usedSize - (await measureCode(round)) });
}
await browser.close();

const [first, last = first] = heaps;
reportGrowth('The whole heap', first.all, last.all);
const growth = reportGrowth('Without compiled code', first.data, last.data);
for (const fault of walk.faults) console.log(fault);
if (growth > allowedGrowth || walk.faults.size) process.exitCode = 1;
