/*
 * Plays two people who work on the same record at once, in two tabs of one signed-in browser, and
 * checks that neither save undoes the other. The table of editors drives the first loop: an entry
 * says how to open its editor, what to change and how the stored change looks, and the helpers
 * openEditor, pressSave and isSaved carry that out. Both tabs must have read the record before the
 * first save, because a tab that opens later would start from the new state and prove nothing. The
 * later tests apply the same idea to long texts, renamed records, deletions and the order of
 * lists, where a call to the API often stands in for the colleague.
 */
import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { area, ownOrganizer, runMenu, schoolLeague, springTournament } from './competitions-steps.ts';
import { button, choose as chooseIn, field, select, turn } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { bulkMenu, database } from './members.ts';
import { listUrl, openView } from './registration-builder.ts';
import { handleOf } from './ordering.ts';
import { receivedPage, rowWith } from './requests-steps.ts';
import {
  bothChosen,
  bothTyped,
  bothTypedNumber,
  chosen,
  expectQuestion,
  openTab,
  removed,
  turned,
  typed,
  typedNumber,
} from './two-people-steps.ts';
import { changedMembers } from './changed-members.ts';
import type { Change, Editor } from './two-people-steps.ts';

/** The editor is a page of its own. */
const isOpen = () => Promise.resolve();
/**
 * Gives an entry its address and an empty `open`, to be spread into it beside its changes. Nothing
 * has to be clicked, so the wait for the save button in openEditor is what tells that such a page
 * is ready.
 */
const ofPerson = (page: string) => ({ at: `/es/admin/users/edit/pla2/${page}`, open: isOpen });

/**
 * Acts on the topmost row that matches, so a text that occurs in several rows is no error here.
 */
const rowAction = (page: Page, row: string, action: string) => runRowAction(rowOf(page, row).first(), action);
const regionAction = (page: Page, region: string, action: string) =>
  runMenu(page.getByRole('region', { name: region }), action);

/**
 * One change that writes several members of the game: the state and both scores. The entry 'a
 * game' therefore lets paths that end in "Score" go along, which leaves the state as the one
 * change that the old-club test expects.
 */
const result: Change = {
  make: async (page) => {
    await chooseIn(select(page, 'Estado del partido'), 'Terminado');
    await page.getByLabel('Resultado local').fill('45');
    await page.getByLabel('Resultado visitante').fill('44');
  },
  isKept: async (page) => {
    await expect(select(page, 'Estado del partido')).toContainText('Terminado');
    await expect(page.getByLabel('Resultado local')).toHaveValue('45');
  },
};
/**
 * Looked up with `select`, unlike the fields of `typed`, and yet filled with free text. A new
 * address may also move the venue's coordinates, which is why the entry 'a venue' lets latitude
 * and longitude go along.
 */
const typedAddress: Change = {
  make: (page) => select(page, 'Dirección').fill('Camino sin nombre 9'),
  isKept: (page) => expect(select(page, 'Dirección')).toHaveValue('Camino sin nombre 9'),
};

/** The switch of the first or last role in the grid, which starts off. */
const permission = (name: string, place: 'first' | 'last'): Change => {
  // `place` is the name of the locator's own method: 'first' calls `.first()` on the switches of
  // the row, and 'last' calls `.last()`. Two changes with the same permission name thus hit two
  // different cells of one row, the closest that two edits of the grid can come without being the
  // same.
  const toggle = (page: Page) => rowOf(page, name).getByRole('switch')[place]();
  return { make: (page) => turn(toggle(page), 'on'), isKept: (page) => expect(toggle(page)).toBeChecked() };
};

/** A permission of one user that is put into another column. */
const placed = (name: string, column: 'Permitidos' | 'Bloqueados'): Change => {
  // The column is found by its title, which tells it from the other sections of the same
  // component.
  const list = (page: Page) => page.locator('app-permission-columns section', { hasText: column });
  return {
    make: async (page) => {
      const entry = button(page, `Eliminar: ${name}`);
      // `count()` answers at once and does not wait, so the columns must be on the page before a
      // change is made. A permission that already sits in a column is taken out first, and one
      // that sits in none goes straight to the click below.
      if (await entry.count()) await entry.click();
      await button(page, `${column}: ${name}`).click();
    },
    // Searched inside the column. The button that removes a permission has the same name wherever
    // the permission sits, so a search of the whole page would also accept it in the wrong column.
    isKept: (page) => expect(button(list(page), `Eliminar: ${name}`)).toBeVisible(),
  };
};

/** For an editor that is a page of its own. */
const onPage = (page: Page) => expect(page.getByRole('main').locator('form').last()).toBeVisible();

const postalCode: Change = {
  make: (page) => select(page, 'Código Postal').fill('46001'),
  isKept: (page) => expect(select(page, 'Código Postal')).toHaveValue('46001'),
};

/** An image of the club's theme. */
const removedImage = (name: string): Change => {
  // The name is matched exactly, so that a longer name which contains this one is not taken for
  // the same image.
  const card = (page: Page) => page.getByRole('group', { name, exact: true });
  return {
    make: (page) => button(card(page), 'Eliminar imagen').click(),
    // Given a list, `toHaveText` also checks how many buttons there are. A card that still offers
    // to remove its image has one more than "Subir imagen" and fails.
    isKept: (page) => expect(card(page).getByRole('button')).toHaveText(['Subir imagen']),
  };
};

/** The purchase of a request. Its methods come after its options, and its payer has no account for a direct debit. */
const tracksuit = (page: Page) => page.getByRole('checkbox', { name: /Chándal/ });
const methods = (page: Page) => select(page, 'Método de pago');
/**
 * Goes on to the second page, where the purchase can be saved, and sets the second payment. The
 * first payment is left alone, so that depositInCash can change it.
 */
const chooseMethods = async (page: Page) => {
  await button(page, 'Continuar').click();
  await chooseIn(methods(page).nth(1), /^Transferencia/);
};
const withoutTracksuit: Change = {
  // The order is fixed by the pages: the tracksuit is on the first, and chooseMethods leaves that
  // page for the one with the save button.
  make: async (page) => {
    await tracksuit(page).uncheck();
    await chooseMethods(page);
  },
  isKept: (page) => expect(tracksuit(page)).not.toBeChecked(),
};
const depositInCash: Change = {
  // Both changes of this entry set the second payment to the same method, so they agree there.
  // What is left to be merged is the tracksuit of one person and the first payment of the other.
  make: async (page) => {
    await chooseMethods(page);
    await chooseIn(methods(page).first(), /^Efectivo/);
  },
  // Moves on to the second page, while the check of withoutTracksuit reads the first. After a
  // reopening, withoutTracksuit must therefore be checked before this one, which the order of
  // `changes` in the entry sees to.
  isKept: async (page) => {
    await button(page, 'Continuar').click();
    await expect(methods(page).first()).toContainText('Efectivo');
  },
};

/** The second payment of the licence. */
const restPaid = (method: string): Change => ({
  // Index 1 counts from zero and so means the second payment, which the question to the second
  // person calls "Licencia - Autonómica - Resto".
  make: async (page) => {
    await button(page, 'Continuar').click();
    await chooseIn(methods(page).nth(1), method);
  },
  isKept: async (page) => {
    await button(page, 'Continuar').click();
    await expect(methods(page).nth(1)).toContainText(method);
  },
});

/** The second address of a person. */
const address = (page: Page) => field(page, 'Dirección').nth(1);
/**
 * When a colleague has removed this address, saving one's own version brings it back, and the
 * check then finds a second address again. The entry 'the addresses of a person' relies on this.
 */
const movedTo = (street: string): Change => ({
  make: (page) => address(page).fill(street),
  isKept: (page) => expect(address(page)).toHaveValue(street),
});

/** The picture of a registration. */
const pictured = (file: 'icon.png' | 'default-user.jpg'): Change => ({
  // The path is relative to the directory in which the tests are run. The last line waits until
  // the dialog has gone, so that the picture has been handed to the form before anything presses
  // the save button behind it.
  make: async (page) => {
    await button(page, 'Subir imagen').click();
    await page.locator('input[type=file]').setInputFiles(`src/assets/img/${file}`);
    await button(page.getByRole('dialog'), 'Aceptar').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  },
  // Compares the whole content and not just that some picture is there, since two people may have
  // sent different ones. The type in the address follows from the file: 'icon.png' gives
  // "data:image/png;base64,…" and 'default-user.jpg' gives "data:image/jpeg;base64,…".
  isKept: (page) => {
    const type = file === 'icon.png' ? 'png' : 'jpeg';
    const sent = `data:image/${type};base64,${readFileSync(`src/assets/img/${file}`, 'base64')}`;
    return expect(page.getByRole('img', { name: 'Imagen' })).toHaveAttribute('src', sent);
  },
});

/**
 * `last()` takes the dialog that comes last in the page, so that one already open beneath the
 * upload is not pressed instead. The check asks for some logo and not for this one, so it tells a
 * kept change from a lost one as long as the club starts without a logo.
 */
const withLogo: Change = {
  make: async (page) => {
    await button(page, 'Subir imagen').click();
    await page.locator('input[type=file]').setInputFiles('src/assets/img/icon.png');
    await button(page.getByRole('dialog').last(), 'Aceptar').click();
  },
  isKept: (page) => expect(page.locator('app-club-logo-field img')).toBeVisible(),
};

/** A section of the club's own questions in a form. */
const renamedSection = (title: string, newTitle: string): Change => ({
  // The dialog changes the form, and the save button of the page stores it later. Both buttons are
  // called "Guardar cambios", so the click is limited to the dialog, and the dialog has to be gone
  // before pressSave looks for that name in the whole page.
  make: async (page) => {
    await button(page, `Editar sección: ${title}`).click();
    await field(page.getByRole('dialog'), 'Título').fill(newTitle);
    await button(page.getByRole('dialog'), 'Guardar cambios').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  },
  isKept: (page) => expect(button(page, `Editar sección: ${newTitle}`)).toBeVisible(),
});

/**
 * The button doubles as the sign that the team has a picture: newTeamPicture expects it to be
 * there, withoutTeamPicture expects it to be gone.
 */
const removesTeamPicture = (page: Page) => button(page, 'Eliminar la imagen actual');
const newTeamPicture: Change = {
  make: (page) => page.locator('app-team-edit-image input').setInputFiles('src/assets/img/default-user.jpg'),
  isKept: (page) => expect(removesTeamPicture(page)).toBeVisible(),
};
/**
 * Needs a team that has a picture when the editor opens, or there is no button to press. As the
 * second of two people it removes the picture that its own tab still shows, after the colleague
 * has stored another.
 */
const withoutTeamPicture: Change = {
  make: (page) => removesTeamPicture(page).click(),
  isKept: (page) => expect(removesTeamPicture(page)).toHaveCount(0),
};

/** The design in which the site shows its sponsors. */
const stacked: Change = {
  make: (page) => page.getByRole('radio', { name: 'Bloques verticales' }).check(),
  isKept: (page) => expect(page.getByRole('radio', { name: 'Bloques verticales' })).toBeChecked(),
};

/** How a player has come to a training. */
const attended = (state: string): Change => {
  // The group is chosen by the start of its name, the player's. The same states may be offered for
  // other players, so a search for the state alone could find several choices.
  const choice = (page: Page) =>
    page.getByRole('radiogroup', { name: /^Vega Sahuquillo/ }).getByRole('radio', { name: state });
  return { make: (page) => choice(page).check(), isKept: (page) => expect(choice(page)).toBeChecked() };
};

/**
 * Limited to the list of payment methods, because the same page of settings also holds accounts,
 * taxes and categories.
 */
const openMethod = (page: Page, name: string) =>
  page.locator('app-payment-methods').getByRole('button', { name }).click();

const accounting = '/es/admin/accounting';

/** A new editor joins with one line. */
const editors: Record<string, Editor> = {
  'a game': {
    goesAlong: /Score$/,
    at: schoolLeague,
    open: (page) => rowAction(page, 'Alevín Mixto', 'Editar partido'),
    changes: [result, typed('Hora', '09:15')],
    same: bothTyped('Hora', '09:15', '09:30'),
  },
  'an organizer': {
    at: ownOrganizer,
    open: (page) => regionAction(page, 'Torneos del CD Valmarín', 'Editar'),
    changes: [
      typed('Web oficial', 'https://torneos.es'),
      typed('Nombre de la competición', 'Torneos del CD Valmarín FC'),
    ],
    same: bothTyped('Web oficial', 'https://torneos.es', 'https://faro.es'),
  },
  'a scoring rule': {
    at: ownOrganizer,
    // The rule has a save button with a name of its own, so `save` must be given: openEditor waits
    // for that button before it lets a change begin.
    open: (page) => button(page, 'Editar: Minibasket').click(),
    save: 'Guardar regla',
    changes: [typedNumber('Puntos por partido ganado', '5'), typedNumber('Puntos por partido perdido', '3')],
    same: bothTypedNumber('Puntos por partido ganado', '5', '4'),
  },
  'a competition': {
    at: schoolLeague,
    open: (page) => regionAction(page, 'Liga Escolar del Faro', 'Editar'),
    changes: [typedNumber('Edad mínima', '6'), typedNumber('Edad máxima', '13')],
    same: bothTypedNumber('Edad mínima', '6', '7'),
  },
  "a team's names inside a competition": {
    user: 'sdm',
    at: schoolLeague,
    // Takes the first team that this user may edit, whatever its name. A search by name could miss
    // it on reopening, since both changes rename it.
    open: (page) =>
      button(page.getByRole('region', { name: 'Equipos' }), /^Editar: /)
        .first()
        .click(),
    changes: [typed('Nombre público', 'Alevines'), typed('Nombre de federación', 'ALEVÍN MIXTO')],
    same: bothTyped('Nombre de federación', 'ALEVÍN', 'ALEVÍN MIXTO'),
  },
  'a phase': {
    at: springTournament,
    open: (page) => regionAction(page, 'Competición', 'Editar'),
    changes: [chosen('Tipo de competición', 'Playoff'), typed('Nombre de la fase', 'Fase previa')],
    same: bothTyped('Nombre de la fase', 'Fase previa', 'Fase uno'),
  },
  'a venue': {
    goesAlong: /(lat|long)itude$/,
    at: '/es/admin/stadium',
    open: (page) => rowAction(page, 'Anexo', 'Editar'),
    save: 'Editar',
    changes: [typed('Nombre', 'Anexo Norte'), typedAddress],
    same: bothTyped('Nombre', 'Anexo Norte', 'Anexo Sur'),
  },
  'what the site shows of games': {
    at: `${area}/config`,
    open: (page) => button(page, 'Visibilidad de la competición').click(),
    changes: [turned('Página de partidos', 'off'), turned('Recuadro con los partidos de la semana', 'off')],
  },
  "the club's name and place": {
    at: '/es/admin/edit/settings/account',
    open: onPage,
    changes: [typed('Nombre del club', 'Club de Valmarín'), postalCode],
    same: bothTyped('Nombre del club', 'Club Uno', 'Club Dos'),
  },
  "the club's contact": {
    at: '/es/admin/edit/settings/contact',
    open: onPage,
    changes: [typed('Teléfono', '960000999'), typed('Dirección', 'Calle Nueva, 1')],
    same: bothTyped('Teléfono', '960000998', '960000999'),
  },
  "the club's networks": {
    at: '/es/admin/edit/settings/social',
    open: onPage,
    changes: [typed('Twitter', '@valmarin'), typed('Youtube', 'valmarin')],
    same: bothTyped('Twitter', '@valmarin', '@faro'),
  },
  "the club's theme": {
    at: '/es/admin/edit/web',
    open: onPage,
    changes: [chosen('Títulos', 'Oswald'), removedImage('Carga inicial')],
    same: bothChosen('Títulos', 'Oswald', 'Lato'),
  },
  "the theme's images": {
    at: '/es/admin/edit/web',
    open: onPage,
    changes: [removedImage('Jugador'), removedImage('Entrenador')],
  },
  "the club's settings": {
    at: '/es/admin/config/general',
    open: onPage,
    changes: [turned('Permitir solicitudes de rol', 'off'), turned('Lesiones', 'off')],
    same: bothChosen('Moneda', 'Dólar estadounidense - $', 'Libra esterlina - £'),
  },
  'what search engines show': {
    at: '/es/admin/config/seo',
    open: onPage,
    changes: [typed('Texto final', 'Club Demo'), chosen('Separador', '·')],
    same: bothTyped('Texto final', 'Club Uno', 'Club Dos'),
  },
  "the legal owner's data": {
    at: '/es/admin/config/lopd',
    open: onPage,
    changes: [typed('Nombre del titular', 'Asociación Faro'), typed('NIF', 'G00000000')],
    same: bothTyped('NIF', 'G00000001', 'G00000002'),
  },
  "the content site's account": {
    goesAlong: /wordpressUrl$/,
    user: 'sdm',
    at: '/es/admin/config',
    open: onPage,
    changes: [typed('URL del club', 'https://paginas.example'), typed('Nombre de usuario', 'redaccion')],
    same: bothTyped('Nombre de usuario', 'redaccion', 'editores'),
  },
  'a section': {
    at: '/es/admin/config/sections',
    // The editor is found by the same text after the save, so a new name has to keep the old one
    // in it: both 'Fútbol sala mixto' and 'Fútbol sala base' still match 'Fútbol sala'. The same
    // goes for other entries that rename the record they open by name, such as 'a venue' and 'a
    // user category'.
    open: (page) => rowAction(page, 'Fútbol sala', 'Editar sección'),
    changes: [typed('Nombre de la sección', 'Fútbol sala mixto'), turned('Visibilidad', 'off')],
    same: bothTyped('Nombre de la sección', 'Fútbol sala mixto', 'Fútbol sala base'),
  },
  'a redirection': {
    at: '/es/admin/config/urlRedirection',
    // Here the row itself opens the editor, without a menu of actions.
    open: (page) => rowOf(page, '/contact').first().click(),
    changes: [typed('Dirección antigua', '/contacto'), typed('Dirección nueva', '/club/more')],
    same: bothTyped('Dirección antigua', '/uno', '/dos'),
  },
  'a club of the platform': {
    user: 'sdm',
    at: '/es/admin/sadmin',
    open: (page) => rowOf(page, 'Voleibol Litoral').getByRole('button', { name: 'Editar Club' }).click(),
    save: 'Guardar',
    changes: [typed('Nombre de federación', 'V. LITORAL'), typed('Web del club', 'https://litoral.example')],
    same: bothTyped('Nombre de federación', 'V. LITORAL', 'LITORAL'),
  },
  'the logo of a club': {
    user: 'sdm',
    at: '/es/admin/sadmin',
    open: (page) => rowOf(page, 'Voleibol Litoral').getByRole('button', { name: 'Editar Club' }).click(),
    save: 'Guardar',
    changes: [withLogo, typed('Web del club', 'https://litoral.example')],
  },
  'a team': {
    at: '/es/admin/teams/list/11/edit',
    open: onPage,
    save: 'Guardar',
    changes: [typed('Nombre', 'Júnior B'), typed('Descripción', 'Entrenan los lunes')],
    same: bothTyped('Descripción', 'Entrenan los lunes', 'Entrenan los martes'),
  },
  'the picture of a team': {
    at: '/es/admin/teams/list/11/edit',
    open: onPage,
    save: 'Guardar',
    changes: [withoutTeamPicture, typed('Nombre', 'Júnior B')],
    same: { changes: [newTeamPicture, withoutTeamPicture], asks: 'Imagen del equipo' },
  },
  'an injury': {
    at: '/es/admin/injuries/list',
    // The changes rename the injury, so the pattern covers the old and the new name:
    // 'Microrrotura' matches its second half and 'Rotura fibrilar' its first. With one name alone,
    // the reopening would find no row.
    open: async (page) => {
      // Looks for the button that is still collapsed, so the click opens the row and can't close
      // one that is open. The button "Editar" comes after it, once the row shows its details.
      await rowOf(page, /Rotura|Microrrotura/)
        .first()
        .getByRole('button', { expanded: false })
        .click();
      await button(page, 'Editar').first().click();
    },
    save: 'Guardar',
    changes: [typed('Lesión', 'Microrrotura'), chosen('Gravedad', 'Grave')],
    same: bothTyped('Lesión', 'Microrrotura', 'Rotura fibrilar'),
  },
  'the places of an injury': {
    at: '/es/admin/injuries/list',
    open: async (page) => {
      await rowOf(page, /Esguince/)
        .first()
        .getByRole('button', { expanded: false })
        .click();
      await button(page, 'Editar').first().click();
    },
    save: 'Guardar',
    changes: [turned('Cabeza', 'on'), turned('Cadera', 'on')],
  },
  'a medical service': {
    at: '/es/admin/injuries/config',
    // Found by its place in the tree, because one of the changes gives the service a new name.
    open: (page) => runRowAction(page.locator('app-order-tree').getByRole('listitem').first(), 'Editar'),
    save: 'Guardar',
    changes: [typed('Nombre del servicio médico', 'Podología'), typed('Descripción', 'Los martes')],
    same: bothTyped('Descripción', 'Los martes', 'Los jueves'),
  },
  'a news category': {
    at: '/es/admin/publications/categories',
    open: (page) => rowAction(page, 'Cantera', 'Editar'),
    save: 'Guardar categoría',
    changes: [typed('Nombre de la categoría', 'La cantera'), typed('Descripción', 'Los más jóvenes')],
    same: bothTyped('Descripción', 'Los más jóvenes', 'Los pequeños'),
  },
  'a movement': {
    at: `${accounting}/transactions/all`,
    // The label carries a unit of one to three characters in brackets, which the question puts
    // after the values. For 'Importe (€)' with 30 and 40, the name is "Importe" and the unit " €",
    // so the expected line is "Importe: 30 €, tú: 40 €".
    open: (page) => rowAction(page, 'Valla publicitaria', 'Editar'),
    save: 'Guardar',
    changes: [typed('Importe (€)', '77,5'), chosen('Categoría', 'Equipaciones')],
    same: bothTyped('Importe (€)', '30', '40'),
  },
  'a movement on its own page': {
    at: `${accounting}/transactions/edit/1`,
    // The form is there before its record, so the wait is for a value that the record brings.
    // Neither the changes nor `same` touch this field, so the value is still right when the editor
    // is opened again.
    open: (page) => expect(field(page, 'Concepto')).toHaveValue('Torneo de primavera'),
    save: 'Guardar',
    changes: [typed('Importe (€)', '77,5'), typed('Descripción del movimiento', 'Con arbitraje')],
    same: bothTyped('Descripción del movimiento', 'Con arbitraje', 'Sin arbitraje'),
  },
  'a savings account': {
    at: `${accounting}/config`,
    open: (page) => rowAction(page, 'Antigua', 'Editar'),
    save: 'Guardar',
    changes: [typed('Descripción', 'Cerrada'), turned('Activar', 'on')],
    same: bothTyped('Descripción', 'Cerrada', 'De antes'),
  },
  'a tax': {
    at: `${accounting}/config`,
    open: async (page) => {
      await rowAction(page, 'IVA', 'Editar');
      // The page behind the dialog has fields of the same names.
      await expect(page.getByRole('dialog')).toBeVisible();
    },
    save: 'Guardar',
    changes: [typed('Nombre', 'IVA general'), typed('Porcentaje', '22')],
    same: bothTyped('Porcentaje', '22', '23'),
  },
  'a category of movements': {
    at: `${accounting}/config`,
    open: (page) => runRowAction(page.locator('app-accounting-categories .line', { hasText: 'Patrocinios' }), 'Editar'),
    save: 'Guardar',
    changes: [typed('Nombre', 'Patrocinios y ayudas'), typed('Descripción', 'Vallas y camisetas')],
    same: bothTyped('Descripción', 'Vallas', 'Camisetas'),
  },
  'a billing profile': {
    goesAlong: /fiscalData\.\d+\.code$/,
    at: `${accounting}/config`,
    open: (page) => rowAction(page, 'Fundación', 'Editar'),
    save: 'Guardar',
    changes: [chosen('Mes', 'julio'), typed('CIF', 'G00000777')],
    same: bothChosen('Mes', 'julio', 'agosto'),
  },
  'the address of a billing profile': {
    at: `${accounting}/billing/2001/general`,
    open: (page) => rowAction(page, 'Avenida del Faro', 'Editar'),
    save: 'Guardar',
    changes: [typed('Dirección', 'Avenida del Faro, 16'), typed('Código postal', '46992')],
    same: bothTyped('Código postal', '46992', '46993'),
  },
  'a client': {
    at: `${accounting}/clients/list`,
    open: (page) => rowAction(page, 'Horno La Espiga', 'Editar perfil'),
    save: 'Modificar',
    changes: [typed('Correo electrónico', 'horno@laespiga.example'), typed('Teléfono', '960000001')],
    same: bothTyped('Teléfono', '960000001', '960000002'),
  },
  'the bank account of a person': {
    user: 'pla1',
    at: '/es/user/pla1/settings/payment',
    // The question comes before the form here and not after the save, so its button belongs to
    // `open` and not to `confirm` of a change.
    open: async (page) => {
      await button(page.locator('#bank-account'), 'Cambiar datos: Datos de pago').click();
      await button(page.locator('app-confirm-dialog'), 'Aceptar').click();
    },
    save: 'Confirmar datos',
    changes: [typed('Titular de la cuenta', 'Vega Sahuquillo Mengual'), typed('IBAN', 'ES9121000418450200051332')],
  },
  'a payment method': {
    at: `${accounting}/config`,
    open: (page) => openMethod(page, 'Domiciliación'),
    save: 'Guardar',
    changes: [typed('Descripción', 'Cada mes'), typed('Identificador bancario', '0049')],
    same: bothTyped('Descripción', 'Cada mes', 'Cada trimestre'),
  },
  'the accounts that take a payment method': {
    at: `${accounting}/config`,
    // To turn an account off raises a question after "Guardar", which pressSave answers because
    // this change carries `confirm`. To turn one on raises none, so the second change is a plain
    // one.
    open: (page) => openMethod(page, 'Transferencia'),
    save: 'Guardar',
    changes: [{ ...turned('Bar', 'off'), confirm: 'Aceptar' }, turned('Antigua', 'on')],
  },
  'the card processor': {
    at: `${accounting}/config`,
    open: (page) => openMethod(page, 'Pago con tarjeta'),
    save: 'Guardar',
    changes: [typed('Nombre', 'Pago con tarjeta o móvil'), turned('Bar', 'on')],
    same: bothTyped('Descripción', 'Con tarjeta', 'Con el móvil'),
  },
  'a registration': {
    goesAlong: /parentInscriptions/,
    at: listUrl,
    open: (page) => openView(page, 'Semana de tecnificación', 'Editar'),
    changes: [removed('Mediodía'), typed('Título', 'Semana de tecnificación 2027')],
    same: bothTyped('Título', 'Semana de tecnificación A', 'Semana de tecnificación B'),
  },
  'the picture of a registration': {
    at: listUrl,
    open: (page) => openView(page, 'Semana de tecnificación', 'Editar'),
    changes: [pictured('icon.png'), typed('Título', 'Semana de tecnificación 2027')],
    same: { changes: [pictured('icon.png'), pictured('default-user.jpg')], asks: 'Imagen' },
  },
  'the form of a registration': {
    goesAlong: /properties\.UserClub/,
    at: listUrl,
    open: (page) => rowAction(page, 'Ficha del jugador', 'Editar inscripción'),
    changes: [turned('Estudios', 'off'), turned('Equipación', 'off')],
    same: bothTyped('Título', 'Ficha del jugador A', 'Ficha del jugador B'),
  },
  'the custom sections of a registration': {
    goesAlong: /\.auxForm\./,
    at: listUrl,
    // The question names the section by the title that the colleague has stored, then gives both
    // titles. The first person made "Ropa" of "Camiseta" and the second "Tallas", hence "Campos
    // personalizados (Ropa): Ropa, tú: Tallas".
    open: (page) => rowAction(page, 'Ficha del jugador', 'Editar inscripción'),
    changes: [renamedSection('Camiseta', 'Ropa'), renamedSection('Documentos', 'Papeles')],
    same: {
      changes: [renamedSection('Camiseta', 'Ropa'), renamedSection('Camiseta', 'Tallas')],
      asks: 'Campos personalizados (Ropa): Ropa, tú: Tallas',
    },
  },
  'the prices of a registration': {
    at: listUrl,
    // `same` is written out because the question says "Precio", while the label is "Precio sin
    // impuestos (€)". bothTyped takes the name from the label and would expect the longer one.
    open: (page) => openView(page, 'Campus del Faro', 'Editar Precios'),
    changes: [typed('Precio sin impuestos (€)', '81,25'), typed('Título', 'Semana')],
    same: {
      changes: [typed('Precio sin impuestos (€)', '81,25'), typed('Precio sin impuestos (€)', '91,25')],
      asks: 'Precio: 81,25 €, tú: 91,25 €',
    },
  },
  'a registration mail': {
    at: '/es/admin/registrations/config/mails',
    open: (page) => rowAction(page, 'Bienvenida al campus', 'Editar'),
    save: 'Confirmar',
    changes: [typed('Asunto', 'Bienvenida al campus de verano'), typed('Texto del botón', 'Ver el programa')],
    same: bothTyped('Texto del botón', 'Ver el programa', 'Ver los horarios'),
  },
  'a condition': {
    at: '/es/admin/registrations/config/conditions',
    // Each new text still has the word 'reglamento' in it, by which the row is found again after
    // the save.
    open: (page) => rowAction(page, 'reglamento', 'Editar condición'),
    save: 'Editar condición',
    changes: [typed('Texto de la condición', 'He leído el reglamento'), turned('Visibilidad', 'off')],
    same: bothTyped('Texto de la condición', 'He leído el reglamento', 'Acepto el reglamento'),
  },
  'the answers of a request': {
    at: receivedPage,
    // The answers are one step below the list: the button with the state of the request opens it,
    // and "Editar" then opens the form.
    open: async (page) => {
      await button(rowWith(page, 'Liga de otoño', 'Aceptada'), /^Aceptada/).click();
      await button(page, 'Editar').click();
    },
    changes: [typed('Teléfono de contacto 1', '699000111'), typed('Nombre en la camiseta', 'FARO')],
    same: bothTyped('Teléfono de contacto 1', '699000111', '699000222'),
  },
  'the purchase of a request': {
    goesAlong: /productPrices/,
    at: receivedPage,
    open: async (page) => {
      await button(rowOf(page, 'Censo de jugadores').first(), /^Aceptada/).click();
      await page.locator('app-record-tab-bar').getByText('Datos de pago').click();
      // Until that page has loaded, the one before it offers to edit the answers.
      await button(page.locator('app-registration-request-id-payment-info'), 'Editar').click();
    },
    changes: [withoutTracksuit, depositInCash],
    same: {
      changes: [restPaid('Efectivo'), restPaid('Transferencia')],
      asks: 'Método de pago (Licencia - Autonómica - Resto): Efectivo, tú: Transferencia',
    },
  },
  "a person's data": {
    ...ofPerson('personalData'),
    changes: [typed('Segundo apellido', 'Gil'), typed('Colegio', 'Marjal')],
    same: bothTyped('Colegio', 'Marjal', 'Faro'),
  },
  "a person's account": {
    ...ofPerson('basics'),
    changes: [typed('Escribe tu biografía', 'Base del infantil'), turned('Privacidad', 'on')],
    same: bothTyped('Escribe tu biografía', 'Base del infantil', 'Base del cadete'),
  },
  "a person's addresses and phones": {
    ...ofPerson('contact'),
    changes: [typed('Dirección', 'Calle Nueva, 3'), typed('Código postal', '46002')],
    same: bothTyped('Código postal', '46001', '46002'),
  },
  'the addresses of a person': {
    at: '/es/admin/users/edit/pla3/contact',
    open: isOpen,
    changes: [removed('Dirección 2'), typed('Teléfono', '600111222')],
    same: {
      changes: [removed('Dirección 2'), movedTo('Calle Nueva, 3')],
      asks: 'Direcciones: eliminado, tú: Calle Nueva, 3',
    },
  },
  "the club's data of a person": {
    ...ofPerson('club'),
    changes: [typed('Colegio', 'Marjal'), typed('Clase', 'B')],
    same: bothTyped('Otras observaciones', 'Viene en autobús', 'Viene en bicicleta'),
  },
  "a person's medical data": {
    goesAlong: /documents\./,
    ...ofPerson('medical'),
    changes: [typed('Nutrición', 'Sin lactosa'), typed('Alergias o problemas de salud', 'Frutos secos')],
    same: bothTyped('Alergias o problemas de salud', 'Penicilina', 'Asma leve'),
  },
  "a player's data in a team": {
    at: '/es/user/pla3/settings/userteams',
    open: isOpen,
    changes: [typed('Altura', '181'), typed('Apodo', 'Faro')],
    same: bothTyped('Opinión del entrenador', 'Buen tiro', 'Buena defensa'),
  },
  'a training': {
    goesAlong: /timeZone$/,
    at: `/es/admin/attendance/list?event=${JSON.stringify({ eventId: 'e3', teamId: '11' })}`,
    // The address names the event and its team as JSON in the query, so the page shows this
    // training without a search in the list. The title field is awaited because it belongs to the
    // form that the click opens.
    open: async (page) => {
      await button(page, 'Editar evento').click();
      await expect(field(page, 'Título')).toBeVisible();
    },
    save: 'Aceptar',
    changes: [typed('Título', 'Tiro libre'), typed('Hora de fin', '12:00')],
    same: bothTyped('Título', 'Tiro libre', 'Tiro exterior'),
  },
  'an attendance sheet': {
    user: 'coa1',
    at: '/es/team/11/attendance/e3/create',
    open: isOpen,
    save: 'Aceptar',
    changes: [typed('Notas del entrenamiento', 'Buen ritmo'), attended('Llega tarde')],
    same: {
      changes: [attended('Enfermedad'), attended('Llega tarde')],
      asks: 'Asistencia (Vega Sahuquillo Mengual): Enfermedad, tú: Llega tarde',
    },
  },
  "a person's notices": {
    goesAlong: /noticeOptOuts/,
    user: 'pla1',
    at: '/es/user/pla1/settings/notifications',
    open: isOpen,
    changes: [turned('En el móvil', 'off', 'Logros'), turned('En el móvil', 'off', 'Notificaciones del club')],
  },
  'the permissions of the roles': {
    at: '/es/admin/publications/permissions',
    open: isOpen,
    changes: [permission('Comentar', 'first'), permission('Comentar', 'last')],
  },
  'the permissions of one user': {
    at: '/es/admin/publications/permissions/user',
    open: (page) => rowAction(page, 'Andrei Sanchis', 'Editar permisos'),
    changes: [placed('Publicar', 'Bloqueados'), placed('Notificar', 'Permitidos')],
  },
  'a user category': {
    at: '/es/admin/users/database/categories',
    open: (page) => rowAction(page, 'Viaje', 'Editar'),
    changes: [typed('Título', 'Viaje de fin de curso'), typed('Descripción', 'Ayudan en los torneos')],
    same: bothTyped('Descripción', 'Ayudan en los torneos', 'Ayudan en el viaje'),
  },
  'a post': {
    at: '/es/admin/publications/list',
    // The new title starts with the old one, so the row is found again. The switch is matched by
    // the start of its name, as more text may follow there.
    open: (page) => rowAction(page, 'Previa: una semana cargada', 'Editar publicación'),
    changes: [
      turned(/^Publicación privada/, 'on'),
      typed('Título de la publicación', 'Previa: una semana cargada y dos copas'),
    ],
  },
  'the tags of a post': {
    at: '/es/admin/publications/list',
    open: (page) => rowAction(page, 'Álbum: la jornada', 'Editar publicación'),
    changes: [removed('Júnior Femenino'), removed('Cadete Masculino')],
  },
  'a web page': {
    at: '/es/admin/content/pages/list',
    open: (page) => rowAction(page, 'Instalaciones', 'Editar'),
    changes: [turned('Visibilidad', 'off'), typed('Página', 'Instalaciones y horarios')],
  },
  'a menu item': {
    at: '/es/admin/content/menu/list',
    // The menu is read with a POST as well, which the last test of the file waits for. Without
    // `sends`, isSaved could take the answer to such a read for that of the save and go on too
    // early.
    open: (page) => page.locator('.line .name', { hasText: 'Tienda' }).click(),
    sends: /create_menu/,
    changes: [typed('Url de destino', 'https://tienda.example/nueva'), typed('Nombre', 'Tienda del club')],
    same: bothTyped('Url de destino', 'https://tienda.example/a', 'https://tienda.example/b'),
  },
  'a banner': {
    at: '/es/admin/banners/left',
    open: (page) => rowAction(page, 'Tienda del club', 'Editar'),
    changes: [typed('Enlace', 'https://tienda.example/nueva'), typed('Nombre', 'Tienda del club: Rebajas')],
    same: bothTyped('Enlace', 'https://tienda.example/a', 'https://tienda.example/b'),
  },
  'a sponsor': {
    at: '/es/admin/sponsor/list',
    open: (page) => rowAction(page, 'Horno Tres Espigas', 'Editar'),
    save: 'Guardar',
    changes: [typed('Enlace a su web', 'https://horno.example/pan'), typed('Nombre', 'Horno Tres Espigas e Hijos')],
    same: bothTyped('Enlace a su web', 'https://horno.example/a', 'https://horno.example/b'),
  },
  'a category of sponsors': {
    goesAlong: /record\.sponsorCategories$/,
    at: '/es/admin/sponsor/category/edit/803',
    // Waits for any name that is not empty, as the sign that the record has been read. A fixed
    // name would fail on reopening, because the changes give the category another one.
    open: (page) => expect(page.getByRole('textbox', { name: 'Nombre' })).toHaveValue(/./),
    save: 'Guardar',
    changes: [turned('Visible en la web', 'off'), typed('Nombre', 'Colaboran con el club')],
    same: bothTyped('Nombre', 'Colaboran', 'Patrocinan'),
  },
  'how sponsors are shown': {
    at: '/es/admin/sponsor/config',
    // The choice of designs is what the second change needs, so its appearance marks the page as
    // ready.
    open: (page) => expect(page.getByRole('radiogroup')).toBeVisible(),
    save: 'Guardar',
    changes: [turned('Visible en la web', 'off'), stacked],
  },
};

/**
 * Loads the page anew each time, so what the editor shows comes from the stored record and not
 * from an earlier form in that tab. `save` is both the button that is pressed later and the sign
 * that the editor is ready.
 */
async function openEditor(window: Page, { at, open, save = 'Guardar cambios' }: Editor) {
  await window.goto(at);
  await open(window);
  // Until its dialog is open, the list behind may have search fields of the same names.
  // A purchase is saved on its second page.
  // The button of a dialog is disabled until the record has been read, which must be before the other's save.
  await expect(button(window, save).or(button(window, 'Continuar'))).toBeEnabled();
}

/** Presses the button that saves, and waits until everything is stored. */
async function isSaved(window: Page, { sends = /./ }: Editor, press: () => Promise<void>) {
  // The wait starts before the press, because an answer that arrives before anybody listens would
  // be missed. Reads with GET are left out by their method, and `sends` narrows the rest down by
  // address; its default matches any.
  const saved = window.waitForResponse(
    (response) => ['POST', 'PUT', 'PATCH'].includes(response.request().method()) && sends.test(response.url()),
  );
  // `press` is passed in as a function so that it runs after the wait above has been set up.
  // `ok()` holds for the statuses 200 to 299, so a refused save fails here and not later as a lost
  // change.
  await press();
  expect((await saved).ok()).toBe(true);
  // Some editors send several requests, and are busy until the last one has been answered.
  await expect(window.locator('app-busy-label app-spinner')).toHaveCount(0);
}

/**
 * `confirm` is taken from the change and not from the editor, since one change of an editor may
 * raise a question that the other doesn't. Without a change nothing more is pressed, and whatever
 * the save asks stays open for the test to read.
 */
async function pressSave(window: Page, { save = 'Guardar cambios' }: Editor, { confirm }: Partial<Change> = {}) {
  await button(window, save).click();
  if (confirm) await button(window, confirm).click();
}

/** Opens the editor in both windows. The returned function makes a change there and presses "save". */
async function openTwice(page: Page, editor: Editor) {
  // The first window is the page of the test itself, and the second a popup of it, which shares
  // its session. Both people are therefore the same user to the server, and what differs is the
  // state that each tab has read.
  const windows = [page, await openTab(page)];
  // Both editors are ready before the function returns, so both start from the same stored record.
  for (const window of windows) await openEditor(window, editor);
  return {
    windows,
    isSaved: (window: Page, press: () => Promise<void>) => isSaved(window, editor, press),
    save: (window: Page, change?: Change) => pressSave(window, editor, change),
    // Goes back to the first window and reads the record again, after which the checks see what
    // was stored and not what somebody typed.
    reopen: () => openEditor(page, editor),
  };
}

// An entry of the table yields two tests, and a third if it has `same`. The tests are declared
// while the file loads, so the table must be complete before this loop.
for (const [name, editor] of Object.entries(editors)) {
  const { user = 'adm1', changes, same, goesAlong } = editor;

  test(`two people who edit ${name} at once keep both changes`, async ({ page, signIn }) => {
    await signIn(user);
    const { windows, isSaved, save, reopen } = await openTwice(page, editor);
    // One after the other, not at the same moment: the first window has saved in full before the
    // second changes anything. The second still holds the record as it was, so if it sent that
    // back whole, it would undo the first change and fail below.
    for (const [i, window] of windows.entries()) {
      await changes[i].make(window);
      // The application must have noticed the change by now, which it shows by holding back
      // somebody who wants to leave.
      await expectQuestion(window);
      await isSaved(window, () => save(window, changes[i]));
    }
    await reopen();
    for (const change of changes) await change.isKept(page);
  });

  test(`in an old club, a save of ${name} changes nothing that was not touched`, async ({ page, signIn, callAs }) => {
    await signIn(user);
    // Pairs each kind of gap with one of the two changes: the first is made in a club whose
    // members are 'missing', the second in one where they are 'null'. Thus both changes are tried,
    // and each kind of gap once.
    for (const [i, lack] of ['missing', 'null'].entries()) {
      await callAs(null, 'POST', '/dev/old-club', { lack });
      await openEditor(page, editor);
      // Read after the editor has opened, so that nothing which the opening itself may store
      // counts as part of the save.
      const before = await callAs(null, 'GET', '/dev/records');
      await changes[i].make(page);
      await isSaved(page, editor, () => pressSave(page, editor, changes[i]));
      const changed = changedMembers(before, await callAs(null, 'GET', '/dev/records'));
      // Drops what may go along, then the first path left, which stands for the change itself; any
      // further path fails. For the result of a game, the paths that end in "Score" go first, then
      // the state, and nothing remains. An empty list passes too, so it is `isKept` below that
      // proves the change. `goesAlong` must not have the flag "g", with which `test` would
      // remember its position from one path to the next.
      const [, ...others] = changed.filter((path) => !goesAlong?.test(path));
      expect(others, `changed along with ${changed[0]}`).toEqual([]);
      await openEditor(page, editor);
      await changes[i].isKept(page);
    }
  });

  // Left out for entries without `same`, such as two switches or the logo of a club.
  if (same)
    test(`whoever changes the same of ${name} as a colleague is asked first`, async ({ page, signIn }) => {
      await signIn(user);
      const { windows, isSaved, save, reopen } = await openTwice(page, editor);
      await same.changes[0].make(windows[0]);
      await isSaved(windows[0], () => save(windows[0]));
      await same.changes[1].make(windows[1]);
      // Pressed without isSaved, because the question is to come in place of the write, and a wait
      // for the answer to a save would hang.
      await save(windows[1]);
      const question = windows[1].getByRole('alertdialog');
      // As a list, this demands exactly one line in the question, so a field that only one of the
      // two touched must not be asked about. For the hour of a game the line is "Hora: 09:15, tú:
      // 09:30".
      await expect(question.getByRole('listitem')).toHaveText([same.asks]);
      // The answer is what sends the save, so this click is the one that isSaved waits for. The
      // second person's value then replaces the colleague's.
      await isSaved(windows[1], () => button(question, 'Guardar lo mío').click());
      await reopen();
      await same.changes[1].isKept(page);
    });
}

test('a custom section is not stored under the title that a colleague has just given to another', async ({
  page,
  signIn,
}) => {
  await signIn('adm1');
  const editor = editors['the custom sections of a registration'];
  const { windows, isSaved, save, reopen } = await openTwice(page, editor);
  await renamedSection('Camiseta', 'Ropa').make(windows[0]);
  await isSaved(windows[0], () => save(windows[0]));
  // In this tab the other section is still called "Camiseta", so the clash can't be seen here:
  // "Ropa" is taken in the stored record alone.
  await renamedSection('Documentos', 'Ropa').make(windows[1]);
  await save(windows[1]);
  // The save is turned down with a message that names the title, and the editor stays open so that
  // another can be given.
  await expect(windows[1].getByRole('alert').filter({ hasText: '«Ropa»' })).toBeVisible();
  // "Ropa" means this tab's own section, the former "Documentos", since the tab doesn't show the
  // colleague's title as that of another. The stored result is "Ropa" for the first section and
  // "Papeles" for the second.
  await renamedSection('Ropa', 'Papeles').make(windows[1]);
  await isSaved(windows[1], () => save(windows[1]));
  await reopen();
  for (const title of ['Ropa', 'Papeles']) await expect(button(page, `Editar sección: ${title}`)).toBeVisible();
});

for (const name of ['a post', 'a web page']) {
  const { at, open } = editors[name];
  // Borrows the address and the way to open from the table, but not openEditor: the text has an
  // editor of its own, and that must be there before either person writes.
  test(`the text of ${name} that somebody else has written is only replaced if wanted`, async ({ page, signIn }) => {
    await signIn('adm1');
    const windows = [page, await openTab(page)];
    for (const window of windows) {
      await window.goto(at);
      await open(window);
      // An editor that opens after the other's save would show the new text, and have nothing to ask.
      await expect(window.locator('.ql-editor')).toBeVisible();
    }
    // Doesn't wait for the save, because the two calls end differently: the first closes the
    // editor, the second raises the question.
    const write = async (window: Page, text: string) => {
      await window.locator('.ql-editor').fill(text);
      await button(window, 'Guardar cambios').click();
    };
    await write(windows[0], 'A las 9');
    // The editor closes once the save is done. Without this wait, the second person might save
    // first and would have nothing to be asked about.
    await expect(windows[0].locator('.ql-editor')).toBeHidden();
    await write(windows[1], 'A las 10');
    const question = windows[1].getByRole('alertdialog');
    await expect(question).toContainText('A las 9, tú: A las 10');
    // Whoever goes on editing keeps the own text, and the next save asks again, since the conflict
    // still stands. `question` is a locator that is looked up at each use, so it also finds the
    // second dialog.
    await button(question, 'Seguir editando').click();
    await expect(windows[1].locator('.ql-editor')).toHaveText('A las 10');
    await button(windows[1], 'Guardar cambios').click();
    await button(question, 'Guardar lo mío').click();
    await expect(windows[1].locator('.ql-editor')).toBeHidden();
    // A fresh load shows the stored text, and the answer "Guardar lo mío" must have put "A las 10"
    // there.
    await page.goto(at);
    await open(page);
    await expect(page.locator('.ql-editor')).toHaveText('A las 10');
  });
}

// `as const` keeps the methods as the literals 'PATCH' and 'PUT' and not as plain strings.
for (const [kind, { at, method, path, change, shown }] of Object.entries({
  person: {
    at: '/es/user/pla2',
    method: 'PATCH',
    path: '/users/1007',
    change: { firstName: 'Leandro', clubId: '1', userClub: {} },
    shown: 'Leandro Ribelles',
  },
  organizer: {
    at: ownOrganizer,
    method: 'PUT',
    path: '/organizations/43',
    change: { name: 'Torneos del Faro' },
    shown: 'Torneos del Faro',
  },
} as const)) {
  test(`the page of a renamed ${kind} shows the new name to a colleague who comes back`, async ({
    page,
    signIn,
    callAs,
  }) => {
    await signIn('adm1');
    await page.goto(at);
    await expect(page.getByRole('main')).toBeVisible();
    // Leaves by a link inside the application and not with `goto`, so the application keeps
    // running and could still hold the old name when the person comes back. The wait for the new
    // address makes sure that the page has been left before the record is changed.
    await page.getByRole('link', { name: 'Inscripciones' }).first().click();
    await expect(page).toHaveURL(/registrations/);
    // A PUT replaces the whole record, so the organizer is read first and sent back with its new
    // name; `change` is spread last and wins. The PATCH for a person takes just the members that
    // change, so it starts from an empty object.
    const record = kind === 'organizer' ? await callAs('adm1', 'GET', path) : {};
    await callAs('adm1', method, path, { ...record, ...change });
    await page.goBack();
    // The name may also stand in parts of the page that are hidden, so these are filtered out
    // before the first match is taken.
    await expect(page.getByText(shown).filter({ visible: true }).first()).toBeVisible();
  });
}

/** What is asked about, and what a colleague adds to it while the question stands. */
const deletions: Record<
  string,
  { at: string; ask: (page: Page) => Promise<unknown>; add: [path: string, data: object] }
> = {
  'a person': {
    at: `${database}/full`,
    ask: (page) => rowAction(page, 'fan1', 'Eliminar usuario'),
    add: ['/clubs/1/users/1010/supervised/1007', {}],
  },
  'a label': {
    at: `${database}/categories`,
    ask: (page) => rowAction(page, 'Viaje de fin', 'Eliminar'),
    add: ['/clubs/1/users_categories/link', { userId: '1006', category: '6', process: 'add' }],
  },
  'several labels': {
    at: `${database}/categories`,
    // Both rows are ticked one after the other, and then the menu for the ticked rows asks a
    // single question about them. What the colleague adds belongs to one of the two labels, which
    // must be enough to ask again.
    ask: async (page) => {
      for (const name of ['Becas', 'Viaje de fin']) await rowOf(page, name).getByRole('checkbox').check();
      await bulkMenu(page, 'Eliminar');
    },
    add: ['/clubs/1/users_categories/link', { userId: '1006', category: '6', process: 'add' }],
  },
};

for (const [name, { at, ask, add }] of Object.entries(deletions)) {
  test(`whoever deletes ${name} is asked again if more goes along by now`, async ({ page, signIn, callAs }) => {
    await signIn('adm1');
    await page.goto(at);
    await ask(page);
    const question = page.getByRole('alertdialog').last();
    const text = question.locator('mat-dialog-content');
    // The text may arrive after the dialog does. The wait for a first letter or digit keeps an
    // empty text from being remembered, from which any later one would differ.
    await expect(text).toContainText(/\w/);
    const before = await text.innerText();
    // `add` is a pair of path and data, spread into the last two arguments. It runs while the
    // question is open, so what the person has read is out of date from here on.
    await callAs('adm1', 'POST', ...add);
    const word = question.getByRole('textbox');
    // Some deletions want a word typed before they go ahead, others don't. The dialog has its text
    // by now, so `count()` can decide without waiting.
    if (await word.count()) await word.fill('Eliminar');
    await question.getByRole('button', { name: /^(Eliminar|Aceptar)$/ }).click();
    // Instead of deleting, the dialog must come up with another text. `useInnerText` compares the
    // same kind of text that `innerText()` returned above; otherwise a difference in white space
    // alone could pass for a new question.
    await expect(text).not.toHaveText(before, { useInnerText: true });
    await button(question, 'Cancelar').click();
    await expect(page.getByRole('alertdialog')).toHaveCount(0);
    await page.reload();
    // Asking once more works only if what was asked about still exists, so this proves that
    // nothing had been deleted by the first confirmation.
    await ask(page);
  });
}

/** Two lines of each list. One person moves the first down, the other moves the second up. */
const orderedLists: Record<string, { at: string; lines: [string, string] }> = {
  'categories of news': { at: '/es/admin/publications/categories', lines: ['Crónicas', 'Archivo'] },
  'menu items': { at: '/es/admin/content/menu/list', lines: ['Inicio', 'Foro'] },
  banners: {
    at: '/es/admin/banners/top',
    lines: ['Hazte socio: Tu asiento en el Faro te espera', 'Rebajas de otra temporada: Ya pasaron'],
  },
  teams: { at: '/es/admin/teams', lines: ['Sénior Femenino', 'Cadete Masculino'] },
  sections: { at: '/es/admin/config/sections', lines: ['Baloncesto', 'Pádel'] },
  phases: { at: springTournament, lines: ['A', 'C'] },
};

for (const [name, { at, lines }] of Object.entries(orderedLists)) {
  test(`two people who put ${name} in order at once keep both moves`, async ({ page, signIn, callAs }) => {
    // Gives the competition three phases in a known order, 0 to 2. They are sent before each of
    // these tests, though just the entry 'phases' shows them.
    const phases = ['A', 'B', 'C'].map((title, order) => ({ title, order, type: 'league' }));
    await callAs('adm1', 'POST', '/competitions/223/phases', phases);
    await signIn('adm1');
    // Some lists show their handles at once, others after "Ordenar". The wait for either one comes
    // first, because `isVisible()` answers at once and would say no on a page that is still
    // loading.
    const openOrder = async (window: Page) => {
      await window.goto(at);
      const [handle, toOrder] = [handleOf(window, lines[0]), button(window, 'Ordenar').first()];
      await expect(handle.or(toOrder)).toBeVisible();
      if (await toOrder.isVisible()) await toOrder.click();
      await expect(handle).toBeVisible();
    };
    // Returns the two places, counted from zero, among the handles of the first window; a line
    // that isn't found gives -1. For the phases A, B, C the result is [0, 2]. The handles are read
    // without waiting, so openOrder must have run before.
    const placesOf = async () => {
      const handles = page.getByRole('button', { name: /^Arrastra para ordenar/ });
      const names = await handles.evaluateAll((all) => all.map((one) => one.ariaLabel!));
      return lines.map((line) => names.indexOf(`Arrastra para ordenar: ${line}`));
    };
    const windows = [page, await openTab(page)];
    for (const window of windows) await openOrder(window);
    const [first, second] = await placesOf();
    // The second window still shows the old order when its turn comes. With the phases, the first
    // person stores B, A, C, while the second sees A, B, C and moves C up. If that tab's own order
    // were stored whole, A, C, B would put A back in place 0 and fail below.
    for (const [i, window] of windows.entries()) {
      const saved = window.waitForResponse(
        (response) =>
          /order|sponsor\/table|phases$/.test(response.url()) && /POST|PUT|PATCH/.test(response.request().method()),
      );
      // The first window (0) moves the first line down, the second (1) moves the second line up.
      // The wait for the save has been set up above, before the key is pressed.
      await handleOf(window, lines[i]).press(i ? 'ArrowUp' : 'ArrowDown');
      expect((await saved).ok()).toBe(true);
    }
    await openOrder(page);
    const [firstNow, secondNow] = await placesOf();
    // Compares directions and not exact places: each line must have moved the way its person
    // wanted, and where the lines between them end up is left open. In the example, B, C, A passes
    // with A at 2 and C at 1.
    expect(firstNow).toBeGreaterThan(first);
    expect(secondNow).toBeLessThan(second);
  });
}

test('whoever moves a line of a list hears that a colleague has deleted the one beside it', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  // Set up before the page is opened, because the list is read while it loads. The method is
  // checked too, as this read is a POST.
  const read = page.waitForResponse(
    (response) => /menu\/word/.test(response.url()) && response.request().method() === 'POST',
  );
  await page.goto('/es/admin/content/menu/list');
  const items = await (await read).json();
  // The id is taken from what the page itself has read. If there were no item of this title, the
  // destructuring would throw and end the test here.
  const { ID } = items.find(({ title }: { title: string }) => title === 'Foro');
  // Deleted behind the page's back, so its list goes on showing the item until the move is sent.
  await callAs('adm1', 'POST', '/clubs/1/delete_menu/word', { id: String(ID) });
  await handleOf(page, 'Memoria').press('ArrowDown');
  await expect(page.getByRole('alert')).toContainText('Alguien ha eliminado un elemento de esta lista');
  // The message alone isn't enough: the list must also drop the deleted line, so that the next
  // move starts from what is really stored.
  await expect(handleOf(page, 'Foro')).toHaveCount(0);
});
