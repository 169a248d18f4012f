/*
 * Checks the card that shows one person beside the list of users: who may open it, which pages it
 * offers and whether it stays with its person. The tests open it through the user parameter of a
 * list's address or by a click in a row, then read its tabs or its message. Some replace answers
 * of the API, to see that a failed check or upload is not taken for a success. Others prepare or
 * change data through the API under the administrator's name while the page belongs to the
 * signed-in user.
 */
import type { Page } from '@playwright/test';
import { field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { database, dialogOf, filterBy, press, rowOf, rowsOf } from './members.ts';

const cardOf = (page: Page) => page.locator('app-user-list-info');
const pagesOf = (page: Page) => cardOf(page).locator('app-navbar-tabs a');
const refusal = 'No puedes ver a este usuario';

/** Opens every page of the card, and checks those that name the person. */
async function visitPages(page: Page, firstName: string, username: string): Promise<void> {
  // Keyed by the label of the tab. A page without an entry is still opened and must load without
  // an error.
  const checks: Record<string, () => Promise<void>> = {
    Resumen: () => expect(cardOf(page).getByText(username, { exact: true })).toBeVisible(),
    'Datos personales': () => expect(field(cardOf(page), 'Nombre')).toHaveValue(firstName),
    Cuenta: () => expect(field(cardOf(page), 'Nombre de usuario')).toHaveValue(username),
  };
  // all() does not wait for the tabs but takes those present at this moment, so callers must make
  // sure first that the card is open.
  for (const link of await pagesOf(page).all()) {
    await link.click();
    await expect(link).toHaveAttribute('aria-current', 'page');
    // The spinner may go while this waits, but a failure message stays and so fails the test.
    await expect(cardOf(page).locator('app-spinner, app-load-failed')).toHaveCount(0);
    await checks[(await link.textContent())!.trim()]?.();
  }
}

test('users open side by side, and a tab keeps its person and page when another closes', async ({
  page,
  signIn,
  callAs,
}) => {
  const people: { id: string; username: string }[] = await callAs('adm1', 'GET', '/clubs/1/users');
  // The id is looked up rather than written down, for the comparison at the end of the test.
  const ana = people.find(({ username }) => username === 'ana.lopez')!;
  await signIn('adm1');
  await page.goto(`${database}/full?user=ana.lopez`);
  // The s flag lets the dots run across line breaks, so the order of the parts is checked and not
  // their layout. The age may be anything from 30 to 39.
  await expect(cardOf(page)).toContainText(/Ana López.*Activo.*\d\d\/\d\d\/\d{4} \(3\d años\).*Socio/s);
  await expect(pagesOf(page)).toHaveCount(8);
  await visitPages(page, 'Ana', 'ana.lopez');

  const strip = page.locator('app-table-tabs');
  await strip.getByText('Usuarios', { exact: true }).click();
  const reads: string[] = [];
  // Listens before the click, so that the request which opens the card is counted.
  page.on('request', (request) => request.url().includes('/users?username=pla1') && reads.push(request.url()));
  await rowOf(page, 'pla1').getByRole('button', { name: 'Activo' }).click();
  await expect(cardOf(page)).toContainText(/Vega Sahuquillo Mengual.*Jugador/s);
  await expect(cardOf(page).getByText('pla1', { exact: true })).toBeVisible();
  // The card is already filled here, so opening it from the list has cost exactly one read of the
  // person.
  expect(reads).toHaveLength(1);
  // Moves off the first page, so that a reset caused by closing the other tab would be noticed.
  await pagesOf(page).nth(3).click();
  await expect(pagesOf(page).nth(3)).toHaveAttribute('aria-current', 'page');
  await strip.getByRole('button', { name: /Cerrar.*Ana López/ }).click();
  await expect(strip.getByText('Ana López')).toHaveCount(0);
  await expect(pagesOf(page).nth(3)).toHaveAttribute('aria-current', 'page');
  const askedIds = new Set<string | undefined>();
  // Takes ids of four or more digits from the path or the query: "/users/1006/teams" and
  // "?userId=1006" both give "1006". Other addresses add undefined, which does no harm to the
  // checks below.
  page.on('request', (request) => askedIds.add(/(?:\/users\/|[?&](?:userId|id)=)(\d{4,})/.exec(request.url())?.[1]));
  await visitPages(page, 'Vega', 'pla1');
  expect(askedIds).toContain('1006');
  // Ana's tab was closed before the listening began, so her id in a request would mean that a page
  // still works with the wrong person.
  expect(askedIds).not.toContain(ana.id);
  await expect(cardOf(page).getByRole('heading').first()).toContainText('Vega Sahuquillo Mengual');
});

test('a coach sees the card of their own players only', async ({ page, signIn, stubApi }) => {
  await signIn('coa1');
  await page.goto(`${database}/players?user=pla1`);
  await expect(pagesOf(page)).toHaveCount(4);
  // A coach gets the card without the state of the account, which the administrator's card does
  // show.
  await expect(cardOf(page)).not.toContainText('Activo');

  await page.goto(`${database}/players?user=pla2`);
  await expect(cardOf(page)).toContainText(refusal);
  // Makes the question whether the user is a coach fail. The card must then report an error, which
  // is neither the refusal nor the card, although the same player opened before.
  await stubApi(/iscoach/, { status: 500 });
  await page.goto(`${database}/players?user=pla1`);
  await expect(cardOf(page)).toContainText('No se ha podido cargar');
  await expect(pagesOf(page)).toHaveCount(0);
});

// Tutors and coaches count through the teams they are tied to, so the same tutor is open to one
// viewer and closed to another: "tut1" opens for "coo1" but not for "coa1".
for (const { viewer, who, user, opens } of [
  { viewer: 'coo1', who: 'a player of their teams', user: 'pla2', opens: true },
  { viewer: 'coo1', who: 'a tutor of such a player', user: 'tut1', opens: true },
  { viewer: 'coo1', who: 'a coach of their teams', user: 'coa1', opens: true },
  { viewer: 'coo1', who: "a tutor of another section's player", user: 'nuria_penalver', opens: false },
  { viewer: 'coo1', who: 'a member without a team', user: 'mem1', opens: false },
  { viewer: 'pablo_ferrandi', who: 'a tutor of his player', user: 'tut1', opens: true },
  { viewer: 'coa1', who: "a tutor of another coach's player", user: 'tut1', opens: false },
])
  test(`${viewer} ${opens ? 'sees' : 'does not see'} the card of ${who}`, async ({ page, signIn }) => {
    await signIn(viewer);
    await page.goto(`${database}/full?user=${user}`);
    // Waits for the pages or for the refusal, not merely for the absence of the other, which would
    // also hold while the card is loading.
    if (opens) await expect(pagesOf(page)).toHaveCount(4);
    else await expect(cardOf(page)).toContainText(refusal);
  });

test('a coordinator sees a player also if the platform, asked about a tutor, speaks of tutors only', async ({
  page,
  signIn,
  stubApi,
}) => {
  // Only the request that asks about tutors is answered with false. The person is a player, so
  // that answer alone must not close the card.
  await stubApi(/iscoordinator.*tutor=true/, { json: false });
  await signIn('coo1');
  await page.goto(`${database}/full?user=pla2`);
  await expect(pagesOf(page)).toHaveCount(4);
});

test('a new photo shows on the card and in the list, once it is stored', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(`${database}/advanced-list`);
  // Narrows the list to one row, since reading an attribute fails when a locator matches several
  // images.
  await filterBy(page, 'Usuario', 'pla1', 1);
  // The old address is kept as the reference for both the card and the list.
  const listed = await rowsOf(page).locator('img').getAttribute('src');
  await rowsOf(page).getByText('Vega', { exact: true }).click();
  const photo = cardOf(page).locator('header img');
  await cardOf(page).getByRole('button', { name: 'Editar imagen' }).click();
  await dialogOf(page).locator('[type=file]').setInputFiles('src/assets/img/icon.png');
  await press(page, 'Recortar');

  const endFailure = await stubApi(/\/logo$/, { status: 500 });
  await press(page, 'Guardar');
  await expect(dialogOf(page).getByRole('alert')).toBeVisible();
  // After the failed upload the card must still show the stored photo and not the one that was
  // only cropped.
  await expect(photo).toHaveAttribute('src', listed!);
  // Lifts the failure, so that the same dialog can save on the second try without a new choice of
  // file.
  await endFailure();
  await press(page, 'Guardar');
  await expect(photo).toHaveAttribute('src', /^data:/);
  await page.locator('app-table-tabs').getByText('Usuarios', { exact: true }).click();
  // The list was loaded before the change, so it must have been told about the new photo.
  await expect(rowsOf(page).locator('img')).not.toHaveAttribute('src', listed!);
});

test('a photo larger than the canvas of older phones is cropped from a smaller copy', async ({ page, signIn }) => {
  // Runs before the page's own scripts in each document, so the application meets the limited
  // canvas from the start.
  await page.addInitScript(() => {
    const { toDataURL } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.toDataURL = function (...options) {
      // The limit is 16,777,216 pixels. The photo below has 5712 × 4284 = 24,470,208, so cropping
      // it at full size would throw.
      if (this.width * this.height > 4096 ** 2) throw new Error('An older phone would leave this canvas empty');
      return toDataURL.apply(this, options);
    };
  });
  await signIn('adm1');
  await page.goto(`${database}/players?user=pla1`);
  const photo = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 5712, height: 4284 });
    canvas.getContext('2d')!.fillRect(0, 0, 9000, 9000);
    // Uses toBlob, which is not replaced above, so the test itself can still make a picture beyond
    // the limit.
    const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
    // evaluate can return only serialisable values, so the bytes travel as a plain array and
    // become a buffer again outside.
    return Array.from(new Uint8Array(await file!.arrayBuffer()));
  });
  await cardOf(page).getByRole('button', { name: 'Editar imagen' }).click();
  const file = { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(photo) };
  await dialogOf(page).locator('[type=file]').setInputFiles(file);
  await press(page, 'Recortar');
  await expect(dialogOf(page).locator('img')).toHaveAttribute('src', /^data:image\/jpeg/);
});

test("a person's settings are closed to others, whichever slot the URL names", async ({ page, signIn }) => {
  await signIn('pla1');
  // First shows that the user's own pages do open, so that the refusal at the end is not due to
  // the session.
  await page.goto('/es/user/pla1');
  await expect(page).toHaveURL('/es/user/pla1/teams');
  await page.goto('/es/user/pla1/in_app_notifications');
  await expect(page).toHaveURL('/es/user/pla1/in_app_notifications/notifications');
  // The extra parameter must not open the settings of somebody else.
  await page.goto('/es/user/mem1/settings?pos=5');
  await expect(page).toHaveURL(/unauthorized/);
});

test('a card says that a mail is on its way, and names the address before another one', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  const chip = page.locator('app-user-list-info app-user-status-chip').getByRole('button');
  await page.goto(`${database}/full?user=joel_marin`);
  await expect(chip).toHaveText('Pendiente del tutor');
  // While the tutor's answer is pending there is nothing to send from here, so the chip only
  // informs.
  await expect(chip).toBeDisabled();

  const people = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  const { id } = people.find(({ username }: { username: string }) => username === 'pilar_ibanez');
  await page.goto(`${database}/full?user=pilar_ibanez`);
  await chip.click();
  await expect(chip).toHaveText('Pendiente de activar');
  // Changes the address behind the open card, so the one named in the dialog cannot be what the
  // card was loaded with.
  await callAs('adm1', 'PATCH', `/users/${id}`, { clubId: '1', email: 'otra@correo.example' });
  await chip.click();
  await expect(page.getByRole('alertdialog')).toContainText('otra@correo.example');
});
