import { factsOf, readRecords } from './club-records.ts';
import { expect, test } from './fixtures.ts';
import { receivedPage } from './requests-steps.ts';
import { families, registrations, sendRequests } from './sent-requests.ts';
import { Walk } from './validation-walk.ts';

// The office validates sign-ups with second thoughts: it looks at earlier steps, corrects answers, and chooses other people
// or another way of paying, in any order. Whatever it has decided last must be shown and stored, and nothing else changed.
// `WALKS=300` tries other walks than usual, from the seed `FROM` on (1000), and `WALK=123` one of them again:
//
//     WALKS=300 npx playwright test e2e/validation-walks.spec.ts --workers=3

const { WALKS, WALK, FROM = 1000 } = process.env;
/** Every family, every way of paying, and every kind of move. */
const usual = [5085, 5098, 5117, 5133, 5145, 5174, 5175, 5194, 5220, 5226, 5234, 5250, 5277];
const others = Array.from({ length: Number(WALKS) || 0 }, (_, index) => Number(FROM) + index);
const seeds = WALK ? [Number(WALK)] : WALKS ? others : usual;

/** Returns a function whose numbers, from 0 to 1, are the same each time. */
function randomOf(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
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
    const { inscriptionRequests } = await readRecords(callAs);
    await signIn('adm1');
    await page.goto(receivedPage);
    const { id } = registrations[kind];
    for (const request of inscriptionRequests.slice(known).filter(({ inscriptionId }) => inscriptionId === id)) {
      const walk = new Walk(page, registrations[kind], request, factsOf(await readRecords(callAs)), random);
      const told = () => [request.userData.firstName, ...walk.words].join('\n- ');
      await walk.play().catch((error: Error) => {
        throw new Error(`${told()}\n${error.message}`, { cause: error });
      });
      expect(walk.faults(await readRecords(callAs)), told()).toEqual([]);
    }
  });
}
