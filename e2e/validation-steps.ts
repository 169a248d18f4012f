/*
 * Describes each step of the validation room as things a Walk can do there, and each dialog as the
 * answer it needs. Walk finds the current step by the text of its tab, then either runs pass to
 * get ahead or picks one of the changes. Each function works on the page and notes the same choice
 * in walk.decided, which is later compared with what the room shows and stores. A change that only
 * touched the page would therefore be reported as a fault.
 */
import type { Locator } from '@playwright/test';
import { choose, field, openList, select, turn } from './controls.ts';
import { expect } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';
import { codes, sizes } from './validation-decisions.ts';
import type { Walk } from './validation-walk.ts';

/**
 * Walk.goOn uses pass, and Walk.move draws from changes. A change leaves the walk in a state from
 * which pass still works, so it answers dialogs and fills in missing accounts itself.
 */
interface Step {
  /** Decides what is still open there, and presses the button that leads on. */
  pass: (walk: Walk) => Promise<void>;
  /** What the office may change there. Each notes what it decides. */
  changes: ((walk: Walk) => Promise<void>)[];
  /** Each of its buttons decides something, so whoever only looks at the step leaves it by a tab. */
  isDecision?: true;
}

/**
 * Reads the options without choosing one. The list is closed again and its end awaited, because an
 * open list would lie over the controls used next.
 */
export async function optionsOf(list: Locator): Promise<string[]> {
  await openList(list);
  const options = await list.page().getByRole('option').allInnerTexts();
  await list.page().keyboard.press('Escape');
  await expect(list.page().getByRole('listbox')).toHaveCount(0);
  return options.map((text) => text.trim());
}

/** The steps of a validation by the names of their tabs. A new step takes part in the walks once it is listed here. */
export const steps: Record<string, Step> = {
  'Datos del solicitante': {
    isDecision: true,
    // The identity is read from walk.decided at each call, because the walk replaces that object
    // when it begins anew.
    pass: (walk) => walk.identify(walk.decided.applicant),
    changes: [
      (walk) => walk.identify(walk.decided.applicant),
      (walk) => walk.create(walk.decided.applicant, walk.newAddress()),
    ],
  },
  'Datos de los tutores': {
    isDecision: true,
    pass: async (walk) => walk.identify(await walk.tutorOnScreen()),
    changes: [
      async (walk) => walk.identify(await walk.tutorOnScreen()),
      async (walk) => walk.create(await walk.tutorOnScreen(), walk.newAddress()),
    ],
  },
  'Datos de la inscripción': {
    // The order matters: open differences are settled first, because only then does walk.decided
    // hold the values with which readAnswers compares the fields.
    pass: async (walk) => {
      await walk.answerDifferences();
      await walk.readAnswers();
      await walk.press('Validar inscripción');
    },
    changes: [
      async (walk) => {
        // Without a chosen phone there is nothing to replace, or a difference is still open, and
        // pass will settle it.
        if (!walk.decided.chosen.phone) return;
        const phone = `60055500${walk.count()}`;
        // The counter makes each value new: the third call gives 600555003, so an old number left
        // on the screen is noticed.
        await field(walk.panel(), 'Teléfono de contacto 1').fill(phone);
        walk.type('phone', phone);
      },
      async (walk) => {
        if (!walk.decided.chosen.document) return;
        const number = `PB765432${walk.count()}`;
        await choose(select(walk.panel(), 'Tipo de documento'), 'Pasaporte');
        await field(walk.panel(), 'Número de documento').fill(number);
        walk.type('document', number);
      },
      async (walk) => {
        // The registration gives the label of its size list, which serves both to find the list
        // and to look up the sizes it offers.
        const { size: name } = walk.registration;
        if (!name) return;
        const size = walk.pick(sizes[name]);
        await choose(select(walk.panel(), name), size);
        walk.type('size', size);
      },
    ],
  },
  'Datos de pago': {
    // Methods come first, since they decide whether an account or a card is missing, and that has
    // to be filled in before "Finalizar".
    pass: async (walk) => {
      await walk.showMethods();
      await walk.fillMissing();
      await walk.press('Finalizar');
    },
    changes: [
      async (walk) => {
        await walk.showMethods();
        // A payment that is not charged has an undefined method and is left out, as there is
        // nothing to choose for it.
        const charged = Object.keys(walk.decided.methods).filter((what) => walk.decided.methods[what]);
        if (!charged.length) return;
        const what = walk.pick(charged);
        const list = select(walk.panel().getByRole('group', { name: what, exact: true }), 'Método de pago');
        const method = walk.pick(await optionsOf(list));
        await choose(list, method);
        // The list shows names while the decisions hold codes, so the chosen name is translated
        // before it is noted.
        walk.decided.methods[what] = codes[method];
        walk.say(`chooses "${method}" for "${what}"`);
        await walk.answerDialogs();
        await walk.fillMissing();
      },
      async (walk) => {
        await walk.showMethods();
        // Pressing this opens the form for another number, which fillMissing then fills. Without
        // such a button, fillMissing still adds what is lacking.
        const change = walk.panel().getByRole('button', { name: /^Cambiar (IBAN|tarjeta)/ });
        if (await change.count()) await change.first().click();
        await walk.answerDialogs();
        await walk.fillMissing();
      },
    ],
  },
  Pago: {
    pass: async (walk) => {
      await walk.placeGroups();
      await walk.press('Validar inscripción');
    },
    changes: [
      async (walk) => {
        if (!walk.decided.mayBeGrouped()) return;
        // The decision is flipped first and the switch set to match it, so the two agree wherever
        // the switch stood.
        walk.decided.isGrouped = !walk.decided.isGrouped;
        await turn(walk.panel().getByRole('switch'), walk.decided.isGrouped ? 'on' : 'off');
        walk.say(walk.decided.isGrouped ? 'groups the movements' : 'groups nothing');
      },
      async (walk) => {
        const what = walk.pick(Object.keys(walk.decided.methods));
        // Picking from an empty list gives undefined, which happens when the registration has no
        // payments.
        if (!what) return;
        const row = walk.panel().getByRole('row').filter({ hasText: what });
        if (!(await row.count())) return;
        await runRowAction(row, 'No cobrar');
        // The key stays, with no method, so the last step is still expected to show this payment,
        // at 0,00.
        walk.decided.methods[what] = undefined;
        walk.say(`does not charge "${what}"`);
      },
      (walk) => walk.changeLine(),
    ],
  },
};

/** What a dialog asks, by the button that ends it. */
export const questions: Record<string, (walk: Walk, dialog: Locator) => Promise<void>> = {
  'Asignar sección': async (walk, dialog) => {
    const lists = await select(dialog, 'Sección').all();
    // Whoever finds a section there presses the button at once.
    if ((await lists[0].innerText()).trim()) return;
    // One section is used for all the lists, because the decisions keep a single section for the
    // request.
    const section = walk.pick(['Baloncesto', 'Fútbol sala']);
    for (const list of lists) await choose(list, section);
    walk.type('section', section);
  },
  'Asignar equipo': async (walk, dialog) => {
    await select(dialog, 'Equipo').press('Enter');
    await walk.page.getByRole('option', { name: /Fútbol Sala Cadete/ }).click();
    walk.type('team', 'Fútbol Sala Cadete');
  },
  // A plain question has nothing to fill in.
  Aceptar: () => Promise.resolve(),
};
