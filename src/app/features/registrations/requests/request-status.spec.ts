/*
 * Checks which of the selected requests a team can take, by asking `teamRefusal` about each row
 * against the whole selection and comparing the answers in order.
 */
import { teamRefusal } from './request-status';

/**
 * The accepted row has a season of its own, which must not count as a second season.
 */
const { rejected, pending, accepted, waits, waitsForNext } = {
  rejected: { status: 3, seasonId: 'now' },
  pending: { status: 2, seasonId: 'now' },
  accepted: { status: 5, seasonId: 'former' },
  waits: { status: 4, seasonId: 'now' },
  waitsForNext: { status: 4, seasonId: 'next' },
};

it.each([
  ['whoever waits for it', [waits, waits], [true, true]],
  ['nobody who was refused or is not validated yet', [rejected, waits, pending], [false, true, false]],
  ['whoever was accepted without a team, of whatever season', [accepted, waits], [true, true]],
  ['nobody of two seasons at once', [waits, waitsForNext], [false, false]],
  ['those who wait for the next season alone', [waitsForNext, accepted], [true, true]],
])('a team takes %s', (_who, selected, taken) => {
  expect(selected.map((row) => !teamRefusal(row, selected))).toEqual(taken);
});
