/*
 * Plays a club's season through the browser in one long test, from a new team and its paid
 * registration to trainings, games, a bank remittance and a notification. Three sessions run side
 * by side: the administrator on the default page, a parent on an emulated phone and a coach. The
 * steps must run in this order, because each builds on records and open pages that earlier ones
 * left behind. They share the names and IBAN below, a single reading of today's date from which
 * the due dates derive, and the parent's username, which is learnt from a mail halfway through.
 */
import type { Page } from '@playwright/test';
import { debitsIn, startRemittance } from './accounting-steps.ts';
import { box as region, pickClub, runMenu } from './competitions-steps.ts';
import { button, choose, field, group, select } from './controls.ts';
import { demoPassword, expect, hydration, test } from './fixtures.ts';
import { goToAdmin, openRecordView, signInByPage } from './frame-steps.ts';
import { dialogOf, filterBy, rowOf, rowsOf } from './members.ts';
import { tick } from './notification-steps.ts';
import { pdfOf, pickFile } from './people-steps.ts';
import * as builder from './registration-builder.ts';
import { goToPurchase } from './requests-steps.ts';
import * as signUp from './sign-up-steps.ts';
import { jpeg, manageRoster, selectUser } from './teams-steps.ts';

/**
 * The name is also put unescaped into regular expressions, so it must hold no characters that are
 * special there. The patterns that check the parent's list of games spell out "Gaviotas"
 * themselves and have to follow a new name.
 */
const team = 'Alevín Gaviotas';
const registration = 'Temporada de las Gaviotas';
/**
 * Typed by the parent and later compared exactly with the debits of the remittance, so it is
 * written without spaces.
 */
const iban = 'ES9121000418450200051332';
const password = 'gaviota-7';

// The dues start next month, so the first one is never in the past.
const now = new Date(new Date().toLocaleString('en-US', { timeZone: 'Europe/Madrid' }));
/**
 * Due 1 falls on the 5th of next month, matching the day given to the price form. Months past
 * December roll into the next year: from December 2025, due 1 is 5 January 2026.
 */
const dueDay = (due: number) => new Date(now.getFullYear(), now.getMonth() + due, 5);
/**
 * Serves both for typing dates into fields and for finding them in lists, with leading zeros as in
 * 05/03/2026.
 */
const written = (day: Date) => day.toLocaleDateString('es-ES', { day: '2-digit', month: '2-digit', year: 'numeric' });

const main = (page: Page) => page.getByRole('main');
/**
 * The exact match keeps a short entry such as "Partidos" from also finding links whose names
 * merely contain it.
 */
const link = (page: Page, name: string) => main(page).getByRole('link', { name, exact: true });

/**
 * Used by the administrator and the coach alike. The page must already be signed in and in the
 * admin area, since the way leads through its menu.
 */
async function openTeam(page: Page): Promise<void> {
  await goToAdmin(page, 'Temporada', 'Equipos');
  await rowOf(page, team).getByText(team).click();
  await button(page, 'Gestionar equipo').click();
}

/**
 * Starts from a fresh load of the home page, so it works from wherever the parent was and shows
 * figures that others have changed meanwhile.
 */
async function openOwnSettings(page: Page, entry: string): Promise<void> {
  await page.goto('/es');
  await button(page, /^Mi perfil/).click();
  await page.getByRole('dialog').getByText('Mi perfil').click();
  await link(page, entry).click();
}

/** Reads the dashboard's home games of this week and the season's wins. */
async function dashboardFigures(page: Page): Promise<number[]> {
  await goToAdmin(page, 'Inicio');
  // The wins are read first, because the week's box is shown before its figures arrive.
  const wins = await main(page).getByRole('listitem').filter({ hasText: 'partidos ganados' }).innerText();
  const week = await page.locator('app-games-box').nth(1).innerText();
  // A week without "como local" in its text counts as 0. The match for the wins is an array of one
  // string, which Number turns into its number (["12"] gives 12), and no match at all gives 0 as
  // well.
  return [Number(/(\d+) como local/.exec(week)?.[1] ?? 0), Number(/\d+/.exec(wins))];
}

test('one season, from the new team to the message that reaches its families', async ({
  page: office,
  openBrowser,
  mailsTo,
}) => {
  // Five minutes for all steps together, since they belong to one test.
  test.setTimeout(300_000);
  // The parent and the coach need browsers of their own, because they stay signed in at the same
  // time as the administrator.
  const parent = await openBrowser({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true });
  const coach = await openBrowser();
  // A locator is looked up anew at every use, so this one serves for each dialog the administrator
  // opens later.
  const dialog = dialogOf(office);
  // Stays empty until the activation mail has been read; the later sign-in at the counter and the
  // address of the parent's notifications need it.
  let username = '';

  await test.step('the administrator makes a team and its registration', async () => {
    await signInByPage(office, 'adm1');
    await button(office, 'Acepto').click();
    await office.getByRole('link', { name: 'Administrador' }).click();
    await goToAdmin(office, 'Temporada', 'Equipos');
    await button(office, 'Nuevo equipo').click();
    await expect(office).toHaveURL(/teams\/add\b/);
    await field(office, 'Nombre').fill(team);
    await choose(select(office, 'Sección'), 'Baloncesto');
    await button(office, 'Crear equipo').click();
    await expect(rowOf(office, team)).toBeVisible();
    await openTeam(office);
    await manageRoster(office, 'Nuevo entrenador');
    await selectUser(office, 'Miriam Zamorano');
    await button(office.getByRole('alertdialog'), 'Aceptar').click();
    await button(dialog, 'Guardar cambios').click();
    await button(dialog, 'Aceptar').click();
    await expect(region(office, 'Cuerpo técnico')).toContainText('Miriam Zamorano');

    await goToAdmin(office, 'Inscripciones', 'Formularios de inscripción');
    await button(office, 'Nuevo formulario').click();
    await field(office, 'Título').fill(registration);
    await choose(select(office, 'Sección'), 'Baloncesto');
    await builder.box(office, 'Inscripción para un equipo').check();
    await builder.numberField(await builder.unfold(office, 'Tutores'), 'Número mínimo de tutores').fill('1');
    // A click toggles a switch and doesn't set it, so the outcome depends on the state in which
    // the form starts them.
    for (const name of ['Datos de pago', 'Club', 'Datos deportivos'])
      await office.getByRole('switch', { name, exact: true }).click();
    // The label given here is how the parent's form and the administrator's view of the request
    // find the field later on.
    await builder.startCustomField(office, 'Ropa', 'Nombre en la camiseta', 'Texto corto');
    await builder.confirmDialog(office, 'Crear campo');
    await button(office, 'Añadir condición').click();
    await builder.createCondition(office, 'Acepto el horario');
    await builder.box(office, 'Obligatorio: Acepto el horario').check();

    await button(office, 'Configurar precios').click();
    const payment = await builder.startMonthlyDues(office, { saving: 'Principal', price: '30,00', day: '5' });
    await builder.pickMonth(payment, 'Mes del primer pago', dueDay(1));
    // Both ends count, so dues 1 to 10 make ten payments.
    await builder.pickMonth(payment, 'Mes del último pago', dueDay(10));
    // Direct debit is what makes the parent enter an IBAN and lets the first due go into a
    // remittance.
    await builder.box(payment, 'Domiciliación').check();
    // Nothing here chooses the tax, yet every later amount rests on it: 30,00 plus 21% is 36,30.
    await expect(select(payment, 'Impuesto')).toHaveText('IVA (21%)');
    await button(office, 'Crear inscripción').click();
    await expect(office.getByText('Inscripción creada')).toBeVisible();
  });

  await test.step('a new parent signs up a child on a phone', async () => {
    await parent.goto('/es/more');
    await button(parent, 'Acepto').click();
    await link(parent, 'Inscripciones').click();
    const card = parent.getByRole('article', { name: registration });
    await button(card, 'Añadir inscripción').click();
    await button(card, 'Continuar').click();
    await signUp.continueAsNew(parent);
    // The birth year moves with the current year, so the child's age doesn't drift as time passes.
    await signUp.applyForChild(parent, 'Nora', `10/01/${now.getFullYear() - 10}`);

    // A phone reloads a tab that was left for another application, and people check what they typed before.
    await field(parent, 'Nombre en la camiseta').fill('LA RÁPIDA');
    await parent.reload();
    await expect(field(parent, 'Nombre en la camiseta')).toHaveValue('LA RÁPIDA');
    await parent.goBack();
    // Going back has left the form, so the parent passes through the choice of account again; the
    // text typed before must still be there afterwards.
    await button(region(parent, 'No tengo cuenta'), 'Continuar').click();
    await parent.getByRole('checkbox', { name: 'Tiene documento' }).check();
    await choose(select(parent, 'Tipo de documento'), 'Pasaporte');
    await field(parent, 'Número de documento').fill('AB1234567');
    // Both upload groups have the same name and can only be told apart by their position.
    for (const side of [0, 1]) {
      await button(group(parent, 'Copia del documento').nth(side), 'Subir imagen').click();
      await pickFile(parent, jpeg);
    }
    await expect(field(parent, 'Nombre en la camiseta')).toHaveValue('LA RÁPIDA');
    await signUp.acceptPrivacy(parent);
    await parent.getByRole('checkbox', { name: 'Acepto el horario' }).check();
    await signUp.sendForm(parent);

    // The ten monthly dues of 36,30 add up to the 363,00 checked next.
    await expect(main(parent)).toContainText('10 cuotas de 36,30 €');
    await expect(signUp.total(parent)).toHaveText(/363,00/);
    await signUp.goOn(parent).click();
    await button(parent, 'Añadir IBAN').click();
    // The administrator later filters by "Orús" alone, the part after the apostrophe, and so
    // doesn't depend on how the apostrophe is written.
    await signUp.fillAccount(parent, iban, 'Marta D’Orús');
    await button(parent, 'Finalizar').click();
    // Waiting for the confirmation makes sure that the request is stored before the administrator
    // looks for it.
    await expect(parent.getByText(signUp.sent)).toBeVisible();
  });

  await test.step('the administrator validates the request and assigns the team', async () => {
    await goToAdmin(office, 'Inscripciones', 'Recibidas');
    await button(rowOf(office, registration).filter({ hasText: 'Nora' }), /^Validar/).click();
    // One request yields two users, first the child and then, in the panel of the tutors, the
    // parent. Both are looked up in the list of users below.
    await button(office, 'Crear usuario').click();
    await button(office.getByRole('tabpanel', { name: 'Datos de los tutores' }), 'Crear usuario').click();
    await expect(field(office, 'Nombre en la camiseta')).toHaveValue('LA RÁPIDA');
    await expect(office.getByRole('checkbox', { name: 'Acepto el horario' })).toBeChecked();
    await goToPurchase(office);
    await button(office, 'Validar inscripción').click();
    // A pattern instead of a plain text lets the option hold more than the team's name.
    await choose(select(dialog, 'Equipo'), new RegExp(team));
    await button(dialog, 'Asignar equipo').click();
    await expect(rowOf(office, registration)).toContainText('Aceptada');

    await openTeam(office);
    // A list of one pattern also checks the number of rows: Nora must be the team's only player.
    await expect(rowsOf(region(office, 'Jugadores'))).toHaveText([/Nora/]);

    await goToAdmin(office, 'Contabilidad', 'Movimientos');
    await filterBy(office, 'Titular', 'Orús', 10);
    // The movements are expected with the latest due on top. If today is in January, the first row
    // shows 5 November and the tenth 5 February.
    const dues = [10, 9, 8, 7, 6, 5, 4, 3, 2, 1].map((due) => written(dueDay(due)));
    // The list of patterns demands exactly ten rows in this order, each still pending.
    await expect(rowsOf(office)).toHaveText(dues.map((day) => new RegExp(`Nora.*Marta.*36,30.*Pendiente.*${day}`)));

    await goToAdmin(office, 'Base de datos', 'Usuarios');
    await filterBy(office, 'Apellidos', 'Orús', 2);
    await rowOf(office, 'Nora').getByText('Nora', { exact: true }).click();
    await expect(main(office).getByText('AB1234567')).toBeVisible();
    await expect(office.getByRole('row', { name: /^Marta.*marta@correo\.example/ })).toBeVisible();
  });

  await test.step('the parent activates the account, uploads the mandate and sees the child and the dues', async () => {
    await button(main(office), 'Usuarios').click();
    // Child and parent share the surname by which the list was filtered, so the date picks out the
    // parent's row.
    await button(rowOf(office, '03/04/1985'), 'Enviar correo de activación').click();
    await expect(rowOf(office, '03/04/1985')).toContainText('Pendiente de activar');

    // The first mail has to be the activation mail here, and at the end of the test the
    // notification, sent to the same address.
    const [mail] = await mailsTo('marta@correo.example');
    // Only letters without accents, digits and underscores are taken, up to the first other
    // character. Without a match the step fails right here.
    username = /usuario (\w+)/.exec(mail.text)![1];
    await parent.goto(mail.link);
    await field(parent, 'Nueva contraseña').fill(password);
    await field(parent, 'Repite la nueva contraseña').fill(password);
    await signUp.acceptPrivacy(parent);
    await button(parent, 'Confirmar').click();
    // Activating signs the parent in, so the new password is only put to the test after signing out.
    await button(parent, /^Mi perfil/).click();
    // The wait is set up before the click that causes the load, as an event that fires earlier
    // would be missed. Signing in before the new page has loaded could act on the old one.
    const home = parent.waitForEvent('load');
    await parent.getByRole('dialog').getByText('Cerrar sesión').click();
    await home;
    await signInByPage(parent, username, password);
    await expect(parent).toHaveURL('/es');

    await openOwnSettings(parent, 'Datos de pago');
    await button(parent, 'Añadir mandato').click();
    await pickFile(parent, pdfOf(200));
    await expect(parent.locator('#mandates')).toContainText('papel.pdf');
    await expect(rowOf(parent, '36,30')).toHaveCount(10);
    await openOwnSettings(parent, 'Resumen');
    await expect(rowOf(parent, 'Nora')).toContainText(team);
    // All ten dues are still open, so the whole 363,00 is pending.
    await expect(button(parent, /^Pendiente: 363,00/)).toBeVisible();
  });

  await test.step('the coach makes a weekly training, moves it to a later hour and marks the child late', async () => {
    await signInByPage(coach, 'fan1');
    await button(coach, 'Acepto').click();
    await coach.getByRole('link', { name: 'Administrador' }).click();
    await openTeam(coach);
    await openRecordView(coach, 'Calendario');
    await button(coach, 'Crear evento').click();
    await coach.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
    await field(coach, 'Título').fill('Bote y pase');
    // Starting today gives the series an event whose attendance can be taken at once, and fixes
    // its day of the week.
    await field(coach, 'Fecha de inicio').fill(written(now));
    await field(coach, 'Hora de inicio').fill('18:00');
    await field(coach, 'Hora de fin').fill('19:00');
    await choose(select(coach, 'Repetición'), /Cada semana/);
    await builder.confirmDialog(coach, 'Aceptar');
    // A weekly series can show several entries, and the first is enough. The locator searches
    // again after the change, so it then reads the new hour.
    const training = coach.locator('.calendar-entry', { hasText: 'Bote y pase' }).first();
    await training.click();
    await button(coach, 'Editar evento').click();
    // Widens the change from the clicked event to the whole series.
    await coach.getByLabel('Todos los eventos de la serie').check();
    await button(coach, 'Continuar').click();
    await field(coach, 'Hora de inicio').fill('18:30');
    await field(coach, 'Hora de fin').fill('19:30');
    await builder.confirmDialog(coach, 'Aceptar');
    await expect(training).toContainText('18:30');

    await openRecordView(coach, 'Asistencia');
    await button(coach, `Pasar lista: ${written(now)}`).click();
    await button(coach, 'Pasar lista').click();
    await coach.getByRole('radiogroup', { name: 'Nora' }).getByRole('radio', { name: 'Llega tarde' }).check();
    await button(coach, 'Aceptar').click();
    await expect(button(dialogOf(coach), 'Editar asistencia')).toBeVisible();
    await builder.confirmDialog(coach, 'Cerrar');
    // Exactly one cell is late, so the mark has gone to a single training.
    await expect(coach.getByRole('row', { name: 'Nora' }).getByRole('cell', { name: 'Llega tarde' })).toHaveCount(1);
    await button(coach, 'Mes siguiente').click();
    // The headers that begin with a number are those of the days, so their count shows that the
    // series goes on through next month.
    await expect(coach.getByRole('columnheader', { name: /^\d+ / })).toHaveCount(trainingsNextMonth());

    // The parent's page still shows the summary that the earlier step opened; this click leads on
    // from there to the child's figures.
    await rowOf(parent, 'Nora').click();
    await expect(main(parent)).toMatchAriaSnapshot(`
      - term: ${team}
      - definition: "Llega tarde: 1"
    `);
  });

  await test.step('the administrator enters a game and its result', async () => {
    // The figures before the game serve as a baseline, so the check doesn't depend on how many
    // games the demo data holds.
    const [homeGames, wins] = await dashboardFigures(office);
    await goToAdmin(office, 'Competiciones', 'Competiciones');
    await link(office, 'Torneos del CD Valmarín').click();
    await main(office).getByText('Torneo de Primavera').click();
    await button(region(office, 'Equipos'), 'Añadir equipo').click();
    await pickClub(office, 'valm', 'Club Deportivo Valmarín');
    // The team's own name stands where other calls pass the label of a button such as "Guardar
    // cambios".
    await builder.confirmDialog(office, team);
    await button(office, 'Grupo Nuevo').click();
    await runMenu(region(office, 'Grupo Nuevo'), 'Gestionar equipos');
    // Both opponents join the group before the game between them is entered.
    for (const name of [team, 'CB Marenosa B']) await dialog.getByRole('listitem').filter({ hasText: name }).click();
    await builder.confirmDialog(office, 'Guardar cambios');

    await button(office, 'Añadir partido').click();
    await choose(select(dialog, 'Equipo local'), new RegExp(team));
    await choose(select(dialog, 'Equipo visitante'), /Marenosa B/);
    await choose(select(dialog, 'Estado del partido'), 'Terminado');
    // Today's date places the game in the week that the dashboard counts.
    await field(dialog, 'Fecha').fill(written(now));
    await field(dialog, 'Hora').fill('10:00');
    await dialog.getByLabel('Resultado local').fill('41');
    await dialog.getByLabel('Resultado visitante').fill('38');
    await builder.confirmDialog(office, 'Añadir partido');

    await expect(region(office, 'Grupo Nuevo').getByRole('row', { name: `1 ${team} 1 1 0 41 38 2` })).toBeVisible();
    // A game won at home raises both figures by one: [2, 7] before would have to be [3, 8] now.
    expect(await dashboardFigures(office)).toEqual([homeGames + 1, wins + 1]);
    await parent.goto('/es/team/select');
    await main(parent).getByText(team).click();
    await link(parent, 'Partidos').click();
    // Hidden copies are left out, and the list of one pattern allows just this game. The \s*
    // bridges whatever space or line breaks lie between names and scores.
    await expect(parent.locator('app-games-game:visible')).toHaveText([/Gaviotas\s*41\s*CB Marenosa B\s*38/]);
    await link(parent, 'Clasificación').click();
    await expect(parent.getByRole('row', { name: `1 ${team} 1 1 0` })).toBeVisible();
  });

  await test.step('the return game is postponed', async () => {
    await goToAdmin(office, 'Competiciones', 'Competiciones');
    await link(office, 'Torneos del CD Valmarín').click();
    await main(office).getByText('Torneo de Primavera').click();
    await button(office, 'Grupo Nuevo').click();
    await button(office, 'Añadir partido').click();
    await choose(select(dialog, 'Equipo local'), /Marenosa B/);
    await choose(select(dialog, 'Equipo visitante'), new RegExp(team));
    await choose(select(dialog, 'Estado del partido'), 'Sin comenzar');
    await field(dialog, 'Fecha').fill(written(now));
    await field(dialog, 'Hora').fill('23:00');
    await builder.confirmDialog(office, 'Añadir partido');
    // The hour tells this game from the first one, which was entered for 10:00 on the same day.
    const game = rowOf(region(office, 'Partidos'), '23:00');
    await runMenu(game, 'Editar partido');
    await choose(select(dialog, 'Estado del partido'), 'Aplazado');
    await builder.confirmDialog(office, 'Guardar cambios');

    await link(parent, 'Partidos').click();
    // The earlier game comes first and keeps its result. The s flag lets the dots run across line
    // breaks in a game's text.
    await expect(parent.locator('app-games-game:visible')).toHaveText([/41.*38/s, /Marenosa B.*Gaviotas.*Aplazado/s]);
  });

  await test.step('a remittance takes the first due, and the parent sees it paid', async () => {
    // With this day as both start and end, the range holds the first due and none of the other
    // nine, which follow in later months.
    const day = written(dueDay(1));
    await goToAdmin(office, 'Contabilidad', 'Remesas');
    await startRemittance(office, { name: 'Primera cuota', start: day, end: day, payDay: day });
    // Listening and clicking begin together, because a download that started before the wait would
    // go unnoticed.
    const [file] = await Promise.all([office.waitForEvent('download'), button(dialog, 'Descargar remesa').click()]);
    // Debits from other accounts are ignored, but this one must occur once only. The file writes
    // the amount with a point, unlike the pages.
    expect((await debitsIn(office, file)).filter((debit) => debit.iban === iban)).toEqual([{ iban, amount: '36.30' }]);
    await button(dialog, 'Cerrar').first().click();
    await rowOf(office, 'Primera cuota').getByText('Primera cuota').click();
    await expect(office.locator('fuse-navigation [aria-current=page]')).toHaveText('Remesas');
    await button(office, 'Confirmar remesa').click();
    await button(dialog, 'Aceptar').click();
    // Confirming the remittance is what turns the due from pending to paid.
    await expect(rowOf(office, 'Nora')).toContainText('Pagado');

    await openOwnSettings(parent, 'Datos de pago');
    await expect(rowOf(parent, day)).toContainText('Pagado');
    // One due is paid and nine remain: 363,00 − 36,30 = 326,70.
    await expect(parent.locator('app-status-totals dd')).toHaveText(['36,30 €', '326,70 €', '0,00 €', '0,00 €']);
  });

  await test.step('a notification to the tutors of the team reaches the parent', async () => {
    await goToAdmin(office, 'Notificaciones');
    await button(office, 'Enviar notificaciones').click();
    // Section, team and role together narrow the recipients down to Nora's only tutor, which the
    // count of 1 confirms before sending.
    await tick(office, 'Secciones', 'Baloncesto');
    await tick(office, 'Equipos', team);
    await tick(office, 'Roles', 'Tutor');
    await field(office, 'Asunto').fill('Cena de las Gaviotas');
    await field(office, 'Mensaje').fill('El sábado a las nueve.');

    // The parent looks something up at the counter, in another tab of the same computer.
    const counter = await office.context().newPage();
    // The new tab shares its cookies with the administrator's page, so this sign-in replaces the
    // session there too. That page then has to ask who wants to continue.
    await signInByPage(counter, username, password);
    // The parent's new document stores their session once more while it starts, also over one that began meanwhile.
    await expect(counter).toHaveURL('/es');
    await hydration(counter);
    await button(dialog, /^Continuar como/)
      .first()
      .click();
    // The administrator signs in again within the dialog, and the message already written must
    // survive this, as it is sent below without being typed again.
    await field(office, 'Contraseña').fill(demoPassword);
    await office.keyboard.press('Enter');
    await expect(dialog).toHaveCount(0);
    await counter.close();

    await expect(button(office, 'destinatarios: 1')).toHaveCount(2);
    await button(office, 'Enviar').click();
    await button(dialog, 'Aceptar').click();
    await expect(office.getByText('Se ha enviado la notificación.')).toBeVisible();

    await parent.goto(`/es/user/${username}/in_app_notifications`);
    await expect(main(parent).getByRole('listitem').first()).toContainText(/Cena de las Gaviotas.*El sábado/);
    // The same notification must arrive by mail as well as in the app.
    expect((await mailsTo('marta@correo.example'))[0].subject).toContain('Cena de las Gaviotas');
  });
});

/** Counts the days of next month that fall on today's day of the week. */
function trainingsNextMonth(): number {
  // Shorter months spill over into the one after, so the candidates can include days that don't
  // belong.
  const days = Array.from({ length: 31 }, (_, day) => new Date(now.getFullYear(), now.getMonth() + 1, day + 1));
  // The check of the month drops the spilled days. On Monday 12 January 2026 the candidates run
  // from 1 February to 3 March; the Mondays 2, 9, 16 and 23 February count, while 2 March would
  // wrongly make it five.
  return days.filter((day) => day.getMonth() === dueDay(1).getMonth() && day.getDay() === now.getDay()).length;
}
