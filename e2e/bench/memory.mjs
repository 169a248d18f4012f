// `node e2e/bench/memory.mjs` walks through the admin area ten times in one tab, and fails if the script memory ends
// more than 20 % above where the first round left it. The demo API and the built server must be running, the latter on
// PORT (4300). With SNAPSHOTS set to a folder, it saves the heap of each round there, to compare in Chromium's tools.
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

async function saveHeap(file) {
  const chunks = [];
  const keep = ({ chunk }) => chunks.push(chunk);
  devTools.on('HeapProfiler.addHeapSnapshotChunk', keep);
  await devTools.send('HeapProfiler.takeHeapSnapshot');
  devTools.off('HeapProfiler.addHeapSnapshotChunk', keep);
  await writeFile(file, chunks);
}

await signIn();
const walk = new MenuWalk(page);
await walk.start('/es/admin');
const sizes = [];
for (let round = 1; round <= rounds; round++) {
  await walkOnce(walk);
  const { usedSize, nodes, jsEventListeners } = await measure();
  sizes.push(usedSize);
  const memory = `${(usedSize / 1e6).toFixed(2)} MB, ${nodes} nodes, ${jsEventListeners} listeners`;
  console.log(`Round ${round}, ${walk.followed.size} screens: ${memory}`);
  if (process.env.SNAPSHOTS) await saveHeap(`${process.env.SNAPSHOTS}/round-${round}.heapsnapshot`);
}
await browser.close();

const growth = sizes.at(-1) / sizes[0] - 1;
console.log(`Growth since the first round: ${(growth * 100).toFixed(1)} %`);
for (const fault of walk.faults) console.log(fault);
if (growth > allowedGrowth || walk.faults.size) process.exitCode = 1;
