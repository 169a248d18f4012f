/*
 * Checks who can learn members' birthdays, first in the raw HTML of public pages and then in a
 * team calendar opened as two different users.
 */
import { expect, test } from './fixtures.ts';

test('the source of public pages holds no private data of members', async ({ request }) => {
  for (const page of ['team/14/roster', 'user/pla1/teams', 'games']) {
    const source = await (await request.get(`/es/${page}`)).text();
    const birthdates = [...source.matchAll(/"birthdate":"\d{4}-(\d\d)-(\d\d)/g)].map(([, month, day]) => month + day);
    // Equal month and day are allowed, whatever the year: 1990-01-01 and 2001-01-01 both give
    // 0101, so the set has one value.
    expect(new Set(birthdates).size, page).toBeLessThan(2);
  }
});

test("birthdays in a team's calendar are for people whom the club has accepted", async ({ page, signIn, open }) => {
  const calls: string[] = [];
  page.on('request', (request) => calls.push(request.url()));
  for (const [username, kinds] of [
    ['fan1', ['Partidos', 'Entrenamientos']],
    ['pla1', ['Partidos', 'Entrenamientos', 'Cumpleaños']],
  ] as const) {
    await signIn(username);
    await open('/es/team/11/calendar');
    await page.getByRole('combobox', { name: 'Tipos' }).click();
    await expect(page.getByRole('option')).toHaveText([...kinds]);
    // The calendar asks for its entries only once its script has come.
    await expect(page.locator('app-calendar-grid')).not.toHaveClass(/is-waiting/);
    // The list is not emptied between users, so fan1 has to come before pla1.
    expect(calls.some((url) => url.includes('users_birthday'))).toBe(username === 'pla1');
  }
});
