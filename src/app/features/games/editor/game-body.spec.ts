/*
 * Tests the way from what the editor holds to the body that is saved, and back from a stored game
 * to the form. The first two groups call `gameBody` and `dateEntryOf` directly, the third sends
 * records through `storedEntry` and `fillGameForm`, and the last one runs `groupPathOf` against a
 * stubbed api. The expected dates are instants in UTC, while days and times are typed as local
 * ones.
 */
import { of } from 'rxjs';
import type { ApiCompetitionsService } from '@communications/api-competitions.service';
import { instantAt } from '@core/days/dates';
import type { GameRecord } from '@core/records';
import { dateEntryOf, gameBody } from './game-body';
import type { GameEntry, GameResult } from './game-body';
import { createGameForm, fillGameForm, storedEntry } from './game-form';
import { groupPathOf } from './group-cascade';

/**
 * A score is typed although the status takes none, so the first case shows that `gameBody` drops
 * it.
 */
const pending: GameResult = { status: 'pending', localScore: '3', visitorScore: '' };
const entry: GameEntry = { result: pending, date: '2026-07-04', statistics: '' };
/**
 * Midnight of 4 July, two hours ahead of UTC, is 22:00 on the 3rd. Blank statistics are sent as
 * null, not left out.
 */
const always = { status: 'pending', date: '2026-07-03T22:00:00.000Z', statistics: null };

describe('the body of a game', () => {
  // The changes are spread over `entry` one level deep, so a row with a `result` replaces it
  // whole; the finished one spreads `pending` to keep the 3.
  it.each<[string, Partial<GameEntry>, object]>([
    ['no scores, and midnight, for a game without a time', {}, {}],
    [
      'the scores as numbers',
      { result: { ...pending, status: 'finished', visitorScore: ' 0' } },
      { status: 'finished', localScore: 3, visitorScore: 0 },
    ],
    ['a one-digit hour', { time: ' 9:05' }, { date: '2026-07-04T07:05:00.000Z' }],
    [
      'a time on the day when the clocks change',
      { date: '2026-03-29', time: '01:30' },
      { date: '2026-03-29T00:30:00.000Z' },
    ],
    ['round 0 and the venue as numbers', { round: '0', stadiumId: '51' }, { round: 0, stadiumId: 51 }],
    [
      'one absent side',
      { result: { status: 'teamNotShowed', notShowed: 'visitor' } },
      { status: 'teamNotShowed', localNotShowed: false, visitorNotShowed: true },
    ],
    [
      'both absent sides',
      { result: { status: 'teamNotShowed', notShowed: 'both' } },
      { status: 'teamNotShowed', localNotShowed: true, visitorNotShowed: true },
    ],
  ])('has %s', (_name, changes, expected) => {
    // Strict equality also fails on surplus keys, even undefined ones, which proves that unused
    // fields are left out.
    expect(gameBody({ ...entry, ...changes })).toStrictEqual({ ...always, ...expected });
  });
});

describe.each(['Europe/Madrid', 'Atlantic/Canary'])('the date of a game that is edited in %s', (zone) => {
  beforeEach(() => vi.stubEnv('TZ', zone));

  it('goes back as it came, unless it is changed', () => {
    // This is midnight in Madrid but 23:00 of the 16th in the Canaries, and both must open it as
    // the 17th without a time.
    const present = { date: '2027-01-16T23:00:00.000Z' };
    const opened = { ...entry, ...dateEntryOf(present.date) };
    expect(opened).toMatchObject({ date: '2027-01-17', time: '' });
    // Day and time still match the stored ones, so `startOf` hands back the stored instant; a
    // typed 18:00 ends the match.
    expect(gameBody(opened, null, present).date).toBe(present.date);
    expect(gameBody({ ...opened, time: '18:00' }, null, present).date).toBe(instantAt('2027-01-17', '18:00'));
  });

  // In July, 23:00 in the Canaries is midnight in Madrid. Such a time gets one more second from
  // `startOf`, or it could be read back as no time.
  it.each(['23:00', '01:00', '22:00'])('is read at %s if that was typed', (time) => {
    expect(dateEntryOf(gameBody({ ...entry, time }).date)).toEqual({ date: entry.date, time });
  });
});

describe('the form of a game', () => {
  function editing(game: Partial<GameRecord>) {
    const form = createGameForm();
    fillGameForm(form, storedEntry({ date: '2026-07-04T16:30:00Z', status: 'pending', ...game } as GameRecord));
    return form;
  }

  it('requires both scores of a finished game', () => {
    const form = editing({ localScore: 0 });
    // Setting the status runs `applyStatus` at once, which enables both scores. The stored 0
    // arrives as the text "0" and passes; the empty one fails.
    form.controls.status.setValue('finished');
    expect([form.controls.localScore.valid, form.controls.visitorScore.valid]).toEqual([true, false]);
    form.controls.visitorScore.setValue(' 0');
    expect(form.valid).toBe(true);
  });

  it('is not blocked by a wrong score that is hidden', () => {
    // Four digits break the limit of three. The new status disables the field, and a disabled
    // control does not count towards the form's validity.
    const form = editing({ status: 'finished', localScore: 1000 });
    expect(form.valid).toBe(false);
    form.controls.status.setValue('deferred');
    expect(form.valid).toBe(true);
  });

  it('asks for the absent side again at every edit', () => {
    expect(editing({ status: 'teamNotShowed', localNotShowed: true }).controls.notShowed.invalid).toBe(true);
  });
});

it('searches the phases for the group of a game that names none, and stops at the first that has it', async () => {
  const getCompetitionPhaseGroups = vi.fn((phase: string) => of([{ id: `group of ${phase}` }]));
  const api = { getCompetitionPhases: () => of([{ id: '1' }, { id: '2' }, { id: '3' }]), getCompetitionPhaseGroups };
  const game = { competitionId: '9', groupId: 'group of 2' } as GameRecord;
  expect((await groupPathOf(game, api as unknown as ApiCompetitionsService))?.phaseId).toBe('2');
  // The third phase is never asked, because the group turns up in the second.
  expect(getCompetitionPhaseGroups).toHaveBeenCalledTimes(2);
});
