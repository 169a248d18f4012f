import { expect, test } from './fixtures.ts';
import { runOnSelected } from './list-steps.ts';

/** A club of 5,000 people, where what works for 300 may fail. */
test.beforeEach(({ callAs }) => callAs(null, 'POST', '/dev/big-club'));

test('an action on everybody reaches everybody, with addresses that any server takes', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const lengths: number[] = [];
  page.on('request', (request) => lengths.push(request.url().length));
  const unverified = async () => {
    const { rows } = await callAs('adm1', 'POST', '/clubs/1/filter/tableModel/User', {});
    return rows.filter((row: { userClubOne_verified: boolean }) => !row.userClubOne_verified).length;
  };
  expect(await unverified()).toBeGreaterThan(500);

  await signIn('adm1');
  await open('/es/admin/users/database/full');
  await runOnSelected(page, [page.getByRole('row').first()], 'Verificar');
  await expect(page.getByRole('alert')).toBeHidden();
  expect(await unverified()).toBe(0);
  expect(Math.max(...lengths)).toBeLessThan(5000);
});
