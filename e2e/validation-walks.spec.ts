import type { Page } from '@playwright/test';
import { change, changes, createRegistrations } from './club-setups.ts';
import { factsOf, readRecords } from './club-records.ts';
import { expect, test } from './fixtures.ts';
import type { Fixtures } from './fixtures.ts';
import { receivedPage } from './requests-steps.ts';
import { families, fillForms, registrations, sendRequests } from './sent-requests.ts';
import type { Registration } from './sent-requests.ts';
import { Walk } from './validation-walk.ts';

// The office validates sign-ups with second thoughts: it looks at earlier steps, corrects answers, and chooses other people
// or another way of paying, in any order. Whatever it has decided last must be shown and stored, and nothing else changed.
// `WALKS=300` tries other walks than usual, from the seed `FROM` on (1000), and `WALK=123,124` some of them again:
//
//     WALKS=300 npx playwright test e2e/validation-walks.spec.ts --workers=3
//
// Each of these seeds is played twice: with registrations that are always the same, and (`--grep "the club"`) with one to
// three that this club has set up for itself, and may change while the requests wait.

const { WALKS, WALK, FROM = 1000 } = process.env;
/** Every family, every way of paying, and every kind of move. */
const usual = [5085, 5098, 5117, 5133, 5145, 5174, 5175, 5194, 5220, 5226, 5234, 5250, 5277];
/** Every form and every change of a club's own registrations. */
const ownSetups = [7200, 7202, 7228, 7229, 7230, 7256, 7262, 7274, 7312, 7319];
const others = Array.from({ length: Number(WALKS) || 0 }, (_, index) => Number(FROM) + index);
const seeds = WALK ? WALK.split(',').map(Number) : WALKS ? others : usual;

/** Returns a function whose numbers, from 0 to 1, are the same each time. */
function randomOf(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

type Tools = Pick<Fixtures, 'callAs' | 'signIn'> & { page: Page };

/** Validates the requests that have come since `known` of them were there. */
async function validate(
  { page, callAs, signIn }: Tools,
  registration: Registration,
  known: number,
  random: () => number,
  words: string[] = [],
): Promise<void> {
  const { inscriptionRequests } = await readRecords(callAs);
  await signIn('adm1');
  await page.goto(receivedPage);
  const { id } = registration;
  for (const request of inscriptionRequests.slice(known).filter(({ inscriptionId }) => inscriptionId === id)) {
    const walk = new Walk(page, registration, request, factsOf(await readRecords(callAs)), random);
    const told = () => [request.userData.firstName, ...words, ...walk.words].join('\n- ');
    await walk.play().catch((error: Error) => {
      throw new Error(`${told()}\n${error.message}`, { cause: error });
    });
    expect(walk.faults(await readRecords(callAs)), told()).toEqual([]);
  }
}

for (const seed of seeds) {
  const random = randomOf(seed);
  const pick = <Name extends string>(table: Record<Name, unknown>) => {
    const names = Object.keys(table) as Name[];
    return names[Math.floor(random() * names.length)];
  };
  const [family, kind] = [pick(families), pick(registrations)];

  test(`the office validates ${family}, ${kind} (walk ${seed})`, async ({ page, signIn, callAs }) => {
    const known = (await readRecords(callAs)).inscriptionRequests.length;
    await sendRequests({ page, signIn, callAs }, family, kind);
    await validate({ page, signIn, callAs }, registrations[kind], known, random);
  });
}

/** Whoever has an account already sees it in the form. */
const payers = { ...families, 'a member with an account': { user: 'mem1' } };

for (const seed of WALKS || WALK ? seeds : ownSetups) {
  const random = randomOf(seed);
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)];
  const family = pick(Object.keys(payers) as (keyof typeof payers)[]);
  const meanwhile = pick(Object.keys(changes));

  test(`the club ${meanwhile}, and validates ${family} (walk ${seed})`, async ({ page, signIn, callAs }) => {
    const registration = await createRegistrations(callAs, pick);
    const known = (await readRecords(callAs)).inscriptionRequests.length;
    await fillForms({ page, signIn, callAs }, payers[family], registration);
    const chosen = registration.payments.map(({ concept, method }) => `${concept}: ${method}`);
    await change(callAs, registration, meanwhile, pick);
    const words = [`asked for ${Object.keys(registration.asks).join(', ')}`, `has chosen ${chosen.join(', ')}`];
    await validate({ page, signIn, callAs }, registration, known, random, words);
  });
}
