/*
 * Drives a browser through a club site in many languages and checks that texts, dates, month names
 * and amounts come out right for the language in the address. Expected texts are mostly read from
 * the catalogues under `src/assets/i18n`, while dates and month names are written out here. Tests
 * of admin screens follow one order: load something from the Babel host, put a session into its
 * `localStorage`, then open the admin address. The last test skips the browser and reads the HTML
 * as the server sends it.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { apiUrl, expect, test, withoutMotion } from './fixtures.ts';
import { babel, cutTexts, textsOf, untranslatedIn } from './language-steps.ts';
import { toolbarMenu } from './members.ts';
import { MenuWalk } from './menu-walk.ts';

test.use(withoutMotion);

/** The date is the day on which the club's sign-up closes, without its year. */
const languages = [
  ['ca-ES', 'ca', "9 d'octubre de ", 'desembre'],
  ['de-DE', 'de', '9. Oktober ', 'Dezember'],
  ['el-GR', 'el', '9 Οκτωβρίου ', 'Δεκέμβριος'],
  ['en-GB', 'en-gb', '9 October ', 'December'],
  ['en-us', 'en', 'October 9, ', 'December'],
  ['es-ES', 'es', '9 de octubre de ', 'diciembre'],
  ['eu-ES', 'eu', '(e)ko urriaren 9a', 'abendua'],
  ['fi-FI', 'fi', '9. lokakuuta ', 'joulukuu'],
  ['fr-FR', 'fr', '9 octobre ', 'décembre'],
  ['gl-ES', 'gl', '9 de outubro de ', 'decembro'],
  ['it-IT', 'it', '9 ottobre ', 'dicembre'],
  ['nn-NO', 'nb', '9. oktober ', 'desember'],
  ['pt-PT', 'pt', '9 de outubro de ', 'dezembro'],
  ['ru-RU', 'ru', '9 октября ', 'декабрь'],
  ['sv-SE', 'sv', '9 oktober ', 'december'],
  ['va-ES', 'ca', "9 d'octubre de ", 'desembre'],
];

/**
 * The sign-up page takes its state from the address, after the `#`. `encodeURI` escapes the
 * quotes, braces and brackets of the JSON but keeps colons and commas, so it starts
 * `%7B%22ids%22:%5B%221601%22%5D,`.
 */
const signUpStep = encodeURI(JSON.stringify({ ids: ['1601'], selected: ['1601'], step: 3 }));

/** The fixture signs in on the first club's host only. */
async function signInAtBabel(page: Page, username = 'adm6'): Promise<void> {
  const response = await page.request.post(`${apiUrl}/dev/sessions`, { data: { username, clubId: '6' } });
  // The reply is stored as the raw text it came in, since `localStorage` holds strings only.
  const values = { currentUser: await response.text(), current_club_id: '6' };
  // `localStorage` belongs to an origin, so the page must already be on the Babel host when this
  // runs. `void` keeps the callback from sending the whole storage back to the test.
  await page.evaluate((values) => void Object.assign(localStorage, values), values);
}

// The address prefix is cut from `code`, not from `lang`, and the two can differ: `nn-NO` is
// opened under `/nn` but declares `nb`, and `va-ES` is opened under `/va` but declares `ca`.
for (const [code, lang, date, december] of languages) {
  test(`the main screens are in ${code}, and fit a phone`, async ({ page, open }) => {
    const texts = textsOf(code);
    const untranslated = untranslatedIn(code);
    const site = `${babel}/${code.slice(0, 2)}`;
    // Callers must first wait for something that belongs to the screen, because the texts are read
    // just once, without a retry.
    const check = async (screen: string) => {
      await expect(page.locator('html')).toHaveAttribute('lang', lang);
      // A soft failure is recorded and the test goes on, so one run can report untranslated texts
      // on several screens. For `es-ES` no text counts as Spanish left over, and only raw keys and
      // unfilled placeholders can fail.
      expect.soft(await untranslated(page), `untranslated on ${screen}`).toEqual([]);
      // A chart takes a moment to fit its card.
      await expect.poll(() => cutTexts(page), `cut on ${screen}`).toEqual([]);
    };

    await open(site);
    if (code === 'en-us') {
      // Both kinds of English have the same prefix, so the choice is remembered.
      await page.getByRole('button', { name: /^Languages/ }).click();
      await page.getByRole('button', { name: /^English \(United States\)/ }).click();
      // The value must match in full, so this waits until `en-gb` has given way to `en`.
      await expect(page.locator('html')).toHaveAttribute('lang', lang);
    }
    // The size stays for the rest of the test. It is set after the choice of language, which thus
    // happens at the default width.
    await page.setViewportSize({ width: 390, height: 844 });
    await expect(page.getByRole('article')).toHaveCount(1);
    await check('the home');

    await open(`${site}/auth/login`);
    await expect(page.locator('input[type=password]')).toBeVisible();
    await check('the sign-in');

    await open(`${site}/registrations/public/1601`);
    // The fragments stop where the year would begin, as in "October 9, ". Basque puts the year
    // first, so its fragment starts right after it.
    await expect(page.getByRole('main')).toContainText(date);
    // The comma and the trailing sign are expected in English too: the amount does not follow the
    // language of the page.
    await expect(page.getByRole('main')).toContainText('85,50 €');

    await open(`${site}/registrations/public/request_inscription/1#${signUpStep}`);
    await expect(field(page, texts['global.inscription.name'])).toBeVisible();
    await check('the sign-up');
    await page.getByRole('button', { name: texts['global.common.choose_date'] }).first().click();
    await expect(page.locator('mat-calendar')).toBeVisible();
    await check('the date picker');

    await signInAtBabel(page);
    await open(`${site}/admin/home`);
    await page.waitForLoadState('networkidle');
    await check('the admin home');

    await open(`${site}/admin/users/database`);
    await expect(page.getByRole('row').filter({ hasText: 'Virtanen' })).toBeVisible();
    await check('the list of users');

    // Must precede the opening of the calendar, which then shows December. Noon in UTC is the same
    // day all over Europe. Only the date is frozen; timers go on running.
    await page.clock.setFixedTime(`${new Date().getFullYear()}-12-10T12:00:00Z`);
    await open(`${site}/admin/calendar/view`);
    await expect(page.locator('.calendar-bar h2')).toContainText(december, { ignoreCase: true });
    await check('the calendar');
    // The hidden texts for screen readers count, too.
    if (code !== 'es-ES') await expect(page.locator('app-calendar-grid')).not.toContainText(/lunes|diciembre/);
  });
}

for (const code of ['de-DE', 'fi-FI', 'ru-RU']) {
  test(`every screen of the admin area is in ${code}`, async ({ page }) => {
    test.setTimeout(300_000);
    const site = `${babel}/${code.slice(0, 2)}`;
    // A whole page would still be loading when the walk leaves it, and its broken calls would count as faults.
    await page.goto(`${babel}/assets/img/icon.png`);
    // The image loaded above is enough for this, as it shares its origin with the admin pages.
    await signInAtBabel(page);
    const walk = new MenuWalk(page, untranslatedIn(code));
    await walk.start(`${site}/admin/home`);
    await walk.followMenu(page.locator('fuse-navigation:visible'));
    // Comparing the whole list with an empty one makes a failure print each fault.
    expect([...walk.faults]).toEqual([]);
  });
}

test('a full day of the calendar offers the rest in Finnish, which its library does not', async ({
  page,
  open,
  stubApi,
}) => {
  // Swedish dates are written year-month-day, so "2030-03-10" gives "-03-10" after the cut and the
  // birthdate "2001-03-10". The nine people thus have their birthday today, by the clock of
  // Madrid.
  const today = new Date().toLocaleDateString('sv-SE', { timeZone: 'Europe/Madrid' });
  const birthdate = `2001${today.slice(4)}`;
  const json = Array.from({ length: 9 }, (_, id) => ({ id, firstName: 'Aino', lastName: `${id}`, birthdate }));
  await open(`${babel}/fi`);
  await signInAtBabel(page);
  // The stub has to be in place before the calendar opens and asks for the birthdays.
  await stubApi(/users_birthday/, { json });
  await open(`${babel}/fi/admin/calendar/view`);
  await expect(page.getByTitle(/^Näytä lisää \(\d\)$/)).toHaveText(/^\+\d lisää$/);
});

test('the date picker speaks Basque, which the browser does not', async ({ page, open }) => {
  const texts = textsOf('eu-ES');
  await open(`${babel}/eu/registrations/public/request_inscription/1#${signUpStep}`);
  const birthdate = field(page, texts['global.placeholder.birthdate']);
  // Gives the picker a date to start from. The day picked below differs, so the final value proves
  // that the click arrived.
  await birthdate.fill('2001/03/05');
  await page.getByRole('button', { name: texts['global.common.choose_date'] }).first().click();
  await button(page, '2001').click();
  await button(page, 'martxoa 2001').click();
  // The first column is Monday, so this checks the start of the week as well as the word.
  await expect(page.getByRole('columnheader').first()).toContainText('astelehena');
  await button(page, '2001(e)ko martxoaren 20a').click();
  await expect(birthdate).toHaveValue('2001/03/20');
});

test.describe('on an American device', () => {
  test.use({ locale: 'en-US' });

  // Each case rules out a wrong source. German pages would write "0,00 €", so "€0.00" must come
  // from the club; an American device would write "€0.00", so "0,00 €" must, too.
  for (const [languageCode, languageRegion, zero] of [
    ['EN', 'GB', '€0.00'],
    ['EU', 'ES', '0,00 €'],
  ]) {
    test(`a club configured for ${languageCode} writes amounts as "${zero}"`, async ({
      page,
      open,
      callAs,
      stubApi,
    }) => {
      const club = await callAs(null, 'GET', '/clubs/6');
      await open(`${babel}/de`);
      await signInAtBabel(page);
      // Changes two settings in the club's real reply and leaves the others as they are.
      Object.assign(club.clubConfig, { languageCode, languageRegion });
      // The pattern accepts `/clubs/6` and `/club?…`, but not `/clubs/61` or `/clubs/6/teams`.
      await stubApi(/^\/club(s\/6$|\?)/, { json: club });
      await open(`${babel}/de/admin/accounting`);
      await expect(page.getByText(zero, { exact: true }).first()).toBeVisible();
    });
  }
});

test('a change of language rewrites the title, and fetches one catalogue and only its letters', async ({
  page,
  open,
}) => {
  const names: Promise<string | undefined>[] = [];
  // Listens before the first page opens, so that no response is missed.
  page.on('response', (response) => {
    // Yields `greek` or `cyrillic` for a font address, a code such as `el-GR` for a script holding
    // a catalogue, and otherwise undefined, which `fetched` drops.
    const nameIn = (body: string) =>
      (/roboto-(greek|cyrillic)/.exec(response.url()) ?? /lang:\W(..-..)\W,data:/.exec(body))?.[1];
    // The promise is stored at once, which keeps the order of the responses. If a body can't be
    // read, the address alone is judged.
    names.push(response.text().then(nameIn, () => nameIn('')));
  });
  /** The bodies reach the test a while after their responses. */
  const fetched = async () => (await Promise.all(names)).filter((name) => name);
  await open(`${babel}/es/registrations/public/list`);
  await page.waitForLoadState('networkidle');
  // Repeats are not removed here, so a second fetch of the Spanish catalogue would fail.
  expect(await fetched()).toEqual(['es-ES']);

  await page.getByRole('button', { name: /^Idiomas/ }).click();
  await page.getByRole('button', { name: /^Griego/ }).click();
  await expect(page).toHaveTitle(`${textsOf('el-GR')['global.navigation.registrations']} - Babel Basket`);
  await expect.poll(async () => [...new Set(await fetched())]).toEqual(['es-ES', 'el-GR', 'greek']);
});

test('a step back after a change of language leads to the page before', async ({ page, open }) => {
  await open('/es');
  await page.getByRole('link', { name: 'Equipos', exact: true }).first().click();
  await expect(page).toHaveURL('/es/team/select');
  await page.getByRole('button', { name: /^Idiomas/ }).click();
  await page.getByRole('button', { name: /^Inglés/ }).click();
  await expect(page).toHaveURL('/en/team/select');
  // Going back must skip `/es/team/select`, so the change of language may not add a step to the
  // history, and the earlier page must take the new language.
  await page.goBack();
  await expect(page).toHaveURL('/en');
});

for (const [code, word] of [
  ['ca-ES', 'Suprimir'],
  ['el-GR', 'Διαγραφή'],
]) {
  test(`in ${code} a team is deleted by typing "${word}", and not the Spanish word`, async ({ page, open }) => {
    const texts = textsOf(code);
    await open(`${babel}/${code.slice(0, 2)}`);
    await signInAtBabel(page);
    await open(`${babel}/${code.slice(0, 2)}/admin/teams/list`);
    // A locator is looked up anew at each use, so the same `row` finds the menu here and shows at
    // the end that the team is gone.
    const row = page.getByRole('row').filter({ hasText: 'Babel U14' });
    await row.locator('[aria-haspopup=menu]').click();
    await page.getByRole('menuitem', { name: texts['module.teams.delete_team'] }).click();

    const typed = page.getByRole('dialog').getByRole('textbox');
    // The Spanish word comes first and must leave the dialog open with an error.
    await typed.fill('Eliminar');
    await typed.press('Enter');
    await expect(page.getByRole('dialog').locator('mat-error')).toBeVisible();
    await typed.fill(word);
    await typed.press('Enter');
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(row).toBeHidden();
  });
}

test('the Basque notice of no teams to link names the section and the season', async ({ page, open, callAs }) => {
  // Both links are removed before the page opens, so that the import finds no teams to offer.
  for (const clubTeamId of ['61', '62']) {
    const removal = { type: 'DEL', inverse: true, clubTeamId, clubId: '6', teamData: {} };
    await callAs('sdm', 'POST', '/entity/vinculation', removal);
  }
  await open(`${babel}/eu`);
  await signInAtBabel(page, 'sdm');
  await open(`${babel}/eu/admin/teams/import`);
  await button(page, 'Basket').click();
  await page.locator('app-choice-list:visible').getByRole('button', { name: /^CB / }).first().click();
  await page.getByRole('radio', { name: /^Bai/ }).check();
  // The season has the form "2030/31".
  await expect(page.getByText(/^Basket sailean .* \d{4}\/\d\d denboraldian$/)).toBeVisible();
});

test('the German import of users links to the sample file', async ({ page, open }) => {
  await open(`${babel}/de`);
  await signInAtBabel(page);
  await open(`${babel}/de/admin/users/database`);
  await toolbarMenu(page, textsOf('de-DE')['module.user.import_users']);
  // The wait starts before the click and is awaited after it; otherwise the download could begin
  // unnoticed.
  const download = page.waitForEvent('download');
  await page.getByRole('dialog').getByRole('link', { name: 'hier' }).click();
  expect((await download).suggestedFilename()).toBe('import_users.xlsx');
});

test('pages that are rendered at the same moment keep their own language', async ({ request }) => {
  const pages = [
    ['fr', 'fr-FR', '9 octobre', 'октября'],
    ['ru', 'ru-RU', '9 октября', 'octobre'],
  ];
  // `map` starts the six visits without waiting for one another, French and Russian in turn. A
  // language shared between renderings would show up as the other one's month.
  const visits = [...pages, ...pages, ...pages].map(async ([lang, code, date, otherMonth]) => {
    // The `Host` header names the club, as the address itself is relative and does not.
    const headers = { Host: new URL(babel).host };
    const html = await (await request.get(`/${lang}/registrations/public/1601`, { headers })).text();
    expect(html).toMatch(new RegExp(`<html[^>]* lang="${lang}"`));
    expect(html).toContain(textsOf(code)['module.registrations.inscription_closing']);
    expect(html).toContain(date);
    expect(html).not.toContain(otherMonth);
  });
  await Promise.all(visits);
});
