/*
 * Plays the office at random on one request and keeps its own record of what should come of it.
 * play() opens the request, wanders through the steps listed in validation-steps.ts and confirms;
 * each action changes the page and this.decided together. What the room shows is compared on the
 * way and kept in misshown, and faults() then adds what the stored data have otherwise. Every draw
 * goes through the random function handed in, so the same sequence of numbers gives the same
 * choices as long as the page offers the same things. Calls under way are tracked from the
 * constructor on, because most reads here do not wait by themselves.
 */
import type { Locator, Page, Request } from '@playwright/test';
import type { InscriptionRequest } from '../demo-api/data/registrations.ts';
import type { World } from '../demo-api/data/world.ts';
import { factsOf } from './club-records.ts';
import type { Club, Facts } from './club-records.ts';
import { button, choose, field, select } from './controls.ts';
import { expect } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';
import { receivedPage, rowWith, tabs } from './requests-steps.ts';
import { methodNames } from './sent-requests.ts';
import type { Registration } from './sent-requests.ts';
import { fillAccount, fillCard } from './sign-up-steps.ts';
import { accountHolder, Decisions, fates, isChild, lastDigits } from './validation-decisions.ts';
import type { Fate, Identity } from './validation-decisions.ts';
import { optionsOf, questions, steps } from './validation-steps.ts';

/**
 * Two numbers of each kind, with different last digits, so that a changed account or card can be
 * told from the earlier one.
 */
const accounts = ['ES91 2100 0418 4502 0005 1332', 'ES17 2085 2066 6234 5678 9011'];
const cards = ['4242424242424242', '4000056655665556'];

/** How the last step names a method. */
const shownMethods: Record<string, string> = {
  DOM: 'Domiciliación',
  STR: 'Tarjeta',
  CAS: 'Efectivo',
  TRA: 'Transferencia',
};

/** The button that links somebody. Some people have the same name. */
const linkTo = ({ name, birthdate }: Facts) => `Vincular usuario ${name} ${birthdate.split('-').reverse().join('/')}`;

/** The office at work on one request, and beside it what it has decided. */
export class Walk {
  /** The moves in words. */
  readonly words: string[] = [];
  /**
   * Replaced as a whole when the other requests get their fates and when the walk begins anew, so
   * an Identity taken from an earlier object must not be kept.
   */
  decided: Decisions;
  readonly page: Page;
  readonly registration: Registration;
  /** What the room has shown last otherwise than it was decided, by its name. */
  private readonly misshown = new Map<string, string>();
  /** The tutors about whom the room has asked since the last decision on the applicant. */
  private readonly asked = new Set<Identity>();
  private readonly request: InscriptionRequest;
  /**
   * The club as it was before the walk: the source of people to link and the ground on which the
   * decisions build.
   */
  private readonly before: Club;
  private readonly random: () => number;
  /**
   * Calls that have begun and not yet ended. settle() waits until this is empty.
   */
  private readonly openCalls = new Set<Request>();
  private lastCount = 0;

  /**
   * Create the walk before the page makes the calls it has to wait for, since the listeners hear
   * only what starts after them.
   */
  constructor(page: Page, registration: Registration, request: InscriptionRequest, before: Club, random: () => number) {
    [this.page, this.registration, this.request] = [page, registration, request];
    [this.before, this.random] = [before, random];
    this.decided = new Decisions(request, registration, before);
    page.on('request', (call) => {
      // Nobody hears of the end of a call that its page has not lived to see.
      if (call.isNavigationRequest()) this.openCalls.clear();
      // Images, styles and the like are left out, as the walk need not wait for them.
      if (['fetch', 'xhr', 'script'].includes(call.resourceType())) this.openCalls.add(call);
    });
    page.on('requestfinished', (call) => void this.openCalls.delete(call));
    page.on('requestfailed', (call) => void this.openCalls.delete(call));
  }

  /** Goes some way ahead, makes some moves from there, and then goes straight to the end. */
  async play(): Promise<void> {
    await this.open();
    // A draw of 3.4 gives three steps ahead (3.4, 2.4, 1.4), and below 1 the walk stays at the
    // start. It stops at the last step, where going on would already confirm.
    for (let ahead = this.random() * 6; ahead > 1 && !(await this.place()).isLast; ahead--) await this.goOn();
    for (let left = this.random() * 9; left > 1; left--) await this.move();
    this.say('and confirms');
    // The confirmation removes the tabs and ends the loop. The limit of 20 keeps a room that never
    // lets go from holding the test forever; the expectation below then fails. The summary is read
    // before each press in the last step, as it is gone afterwards.
    for (let left = 20; left && (await tabs(this.page).count()); left--) {
      if ((await this.place()).isLast) await this.readSummary();
      await this.goOn();
    }
    await expect(tabs(this.page)).toHaveCount(0);
  }

  /** Returns in words what was shown or is stored otherwise than it was decided. */
  faults(after: World): string[] {
    // Requests sent together share this relation, so the siblings of the validated request are
    // judged with it.
    const isSameOrder = (request: InscriptionRequest) =>
      request.inscriptionRelation === this.request.inscriptionRelation;
    const states = after.inscriptionRequests.filter(isSameOrder).map(({ status }) => status);
    // The walked request comes first and always ends as validated; the fates of the others follow
    // in the order of the registration. The stored states are compared in that same order.
    const decided = [fates.Validar, ...Object.values(this.decided.fates).map((fate) => fates[fate])];
    // A stranger who became a tutor without the walk ever standing on that tutor's step is a
    // fault, even if everything was stored as decided.
    const unasked = this.decided.strangers().filter((tutor) => !this.asked.has(tutor));
    return [
      ...this.misshown.values(),
      ...unasked.map((tutor) => `nobody was asked whether ${this.decided.nameOf(tutor)} becomes a tutor`),
      ...(states.join() === decided.join() ? [] : [`the requests have the states ${states} in place of ${decided}`]),
      ...this.decided.faults(factsOf(after)),
    ];
  }

  private async open(): Promise<void> {
    const { firstName, lastName } = this.request.userData;
    // A registration with no others has only the one request, and the choice of fates below is
    // skipped.
    const { title, others = [] } = this.registration;
    const row = rowWith(this.page, `${firstName} ${lastName}`, 'Validar').filter({ hasText: title });
    await button(row, /^Validar/).click();
    await this.answerDialogs();
    if (!others.length) return;
    const chosen = others.map(({ title }) => [title, this.pick(Object.keys(fates) as Fate[])] as const);
    for (const [title, fate] of chosen) {
      await this.page.getByRole('checkbox', { name: `${fate}: ${title}` }).check();
      this.say(`${fate}: ${title}`);
    }
    // The fates are known only now, so the decisions are built again with them before anybody is
    // identified.
    this.decided = new Decisions(this.request, this.registration, this.before, Object.fromEntries(chosen));
    await button(this.page, 'Continuar').click();
    await this.answerDialogs();
  }

  /**
   * Tells which steps are open and where the walk stands. The index here counts open tabs only, so
   * it fits names. With two of four tabs disabled names has two entries, and isLast stays false
   * even on the second.
   */
  private async place(): Promise<{ names: string[]; here: number; isLast: boolean }> {
    const all = await this.page.getByRole('tab').all();
    if (!all.length) throw new Error(`The room is gone:\n${await this.page.getByRole('main').innerText()}`);
    const names: string[] = [];
    let here = 0;
    for (const tab of all) {
      if (await tab.isDisabled()) continue;
      const text = await tab.innerText();
      // The name is pushed right after this, so the present length is the index it will get.
      if ((await tab.getAttribute('aria-selected')) === 'true') here = names.length;
      names.push(Object.keys(steps).find((name) => text.includes(name))!);
    }
    // Standing on a tutor's step counts as having been asked, because the question is then on the
    // screen.
    if (names[here] === 'Datos de los tutores') this.asked.add(await this.tutorOnScreen());
    return { names, here, isLast: names.length === all.length && here === all.length - 1 };
  }

  private async goOn(): Promise<void> {
    const { names, here } = await this.place();
    // Only open tabs can be jumped to. With three open and the walk on the first, the other two
    // are candidates.
    const [step, later] = [steps[names[here]], names.slice(here + 1)];
    // A decision step already settled is left by a tab, so that passing through does not decide it
    // again. Other steps are skipped this way in three of ten cases. With nothing open ahead, the
    // step itself has to be passed.
    if (later.length && (step.isDecision || this.random() < 0.3)) return this.goTo(this.pick(later));
    await step.pass(this);
  }

  private async goTo(name: string): Promise<void> {
    this.say(`goes to "${name}"`);
    await this.page.getByRole('tab', { name }).click();
    await this.answerDialogs();
  }

  private async move(): Promise<void> {
    const { names, here, isLast } = await this.place();
    const chance = this.random();
    if (chance < 0.05) return this.startAnew();
    if (chance < 0.1) return this.almostLeave();
    // Not in the last step, where going on would confirm and end the walk before its moves are
    // used up. There this share of the draws goes to the changes below.
    if (chance < 0.5 && !isLast) return this.goOn();
    const name = this.pick(names);
    if (name !== names[here]) await this.goTo(name);
    // In the other three of ten cases the walk only looks at the step, which must not alter
    // anything.
    if (this.random() < 0.7) await this.pick(steps[name].changes)(this);
  }

  /** Leaves the validation, which forgets it, and opens it again. */
  private async startAnew(): Promise<void> {
    this.say('leaves for the list, and begins again');
    await tabs(this.page).first().click();
    await this.answerDialogs();
    // What was decided, shown and asked belongs to the validation just left, so all three are
    // reset. The words stay, since they tell the whole story.
    this.decided = new Decisions(this.request, this.registration, this.before);
    this.misshown.clear();
    this.asked.clear();
    await this.page.goto(receivedPage);
    await this.open();
  }

  private async almostLeave(): Promise<void> {
    this.say('almost leaves for the list');
    await tabs(this.page).first().click();
    // answerDialogs would end this dialog by one of the buttons in questions, so it is cancelled
    // by hand. No decision changes, and the later comparisons prove that the room kept its state
    // too.
    await button(this.page.getByRole('dialog'), 'Cancelar').click();
    await expect(this.page.getByRole('dialog')).toBeHidden();
  }

  // What the steps are made of

  say(words: string): void {
    this.words.push(words);
  }

  /**
   * Notes a value both for the comparison and for the story. The parameters are taken from
   * Decisions.type, so the two signatures cannot drift apart.
   */
  type(...[what, text]: Parameters<Decisions['type']>): void {
    this.decided.type(what, text);
    this.say(`${what}: ${text}`);
  }

  /**
   * The random number has to lie from 0 up to but not including 1: with three items, 0.7 gives
   * index 2. An empty list gives undefined, whatever the type says.
   */
  pick<Item>(items: readonly Item[]): Item {
    return items[Math.floor(this.random() * items.length)];
  }

  /**
   * One counter serves phones, documents and addresses, and is not set back when the walk begins
   * anew, so no value comes twice in a walk.
   */
  count = () => ++this.lastCount;
  newAddress = () => `nuevo${this.count()}@correo.example`;

  /**
   * Looked up at each call, because another panel is visible after every change of step.
   */
  panel = () => this.page.getByRole('tabpanel').filter({ visible: true });

  async press(name: string): Promise<void> {
    this.say(`presses "${name}"`);
    await button(this.panel(), name).click();
    await this.answerDialogs();
  }

  /** Waits until nothing loads, and answers whatever the room asks. */
  async answerDialogs(): Promise<void> {
    // One answer can lead to the next dialog, so this goes round until none is left after the page
    // has come to rest.
    for (;;) {
      await this.settle();
      const dialog = this.page.getByRole('dialog').last();
      if (!(await dialog.count())) return;
      // The text is read before the answer, as it is needed to recognise this dialog afterwards.
      const question = await dialog.innerText();
      for (const [name, answer] of Object.entries(questions)) {
        if (!(await button(dialog, name).count())) continue;
        await answer(this, dialog);
        await button(dialog, name).click();
        // Only the first known button is used. If a dialog has none of them, nothing is pressed
        // and the expectation below fails, which shows that questions lacks an entry.
        break;
      }
      // Recognised by its first line, because last() might already find the dialog that follows
      // and would then wait for the wrong one.
      await expect(dialog.filter({ hasText: question.split('\n')[0] })).toBeHidden();
    }
  }

  private async settle(): Promise<void> {
    // Asks for three quiet looks in a row, 40 ms apart, because one call often starts just after
    // another has ended. Anything still loading sets the count to -1, which the loop turns into 0.
    for (let quiet = 0; quiet < 3; quiet++) {
      await new Promise((resolve) => setTimeout(resolve, 40));
      if (this.openCalls.size || (await this.page.getByRole('progressbar').filter({ visible: true }).count()))
        quiet = -1;
    }
  }

  /** Says who somebody is: one of the likely users, any other, or a new one. */
  async identify(identity: Identity): Promise<void> {
    // Whoever has signed in is known.
    if (await button(this.panel(), 'Continuar').count()) return this.press('Continuar');
    const links = await this.panel()
      .getByRole('button', { name: /^Vincular usuario / })
      .all();
    // Linking a suggested user gets half of the draws, creating and searching a quarter each.
    const way = this.pick(['link', 'link', 'create', 'search']);
    if (way === 'search') return this.search(identity);
    // create() comes back here when the step has no button for it, and the draw is repeated until
    // it gives something possible.
    if (way === 'create' || !links.length) return this.create(identity);
    const link = this.pick(links);
    // The snapshot holds the accessible name in quotes. Comparing it with the quotes included asks
    // for the whole name and birthdate, so namesakes are not mixed up.
    const text = await link.ariaSnapshot();
    await this.link(
      identity,
      link,
      [...this.before].find(([, facts]) => text.includes(`"${linkTo(facts)}"`))!,
    );
  }

  /** Links any user who may be as old, and has a name of their own. */
  private async search(identity: Identity): Promise<void> {
    const names = [...this.before.values()].map(({ name }) => name);
    // People already linked in this request are left out, so that nobody becomes both applicant
    // and tutor, or tutor twice. Those not yet linked have no user and add nothing.
    const taken = [this.decided.applicant, ...this.decided.tutors].flatMap(({ user }) => user ?? []);
    const others = [...this.before].filter(
      ([id, { name, roles, birthdate }]) =>
        names.indexOf(name) === names.lastIndexOf(name) &&
        roles.length &&
        birthdate &&
        !taken.includes(id) &&
        isChild({ birthdate }) === isChild(identity),
    );
    const user = this.pick(others);
    await button(this.panel(), 'Buscar entre todos los usuarios').click();
    const dialog = this.page.getByRole('dialog');
    // Some have two first names.
    const words = user[1].name.split(' ');
    // The first and last words of the name are enough: "Ana María López Gil" is searched as "Ana"
    // and "Gil".
    await field(dialog, 'Nombre').fill(words.at(0)!);
    await field(dialog, 'Apellidos').fill(words.at(-1)!);
    await this.link(identity, button(dialog, linkTo(user[1])), user);
  }

  private async link(identity: Identity, link: Locator, [user, { name }]: [string, Facts]): Promise<void> {
    this.say(`links ${identity.name} to ${name}`);
    await link.click();
    // Noted before the dialogs are answered, so that what they record is added to this decision
    // and not to the one before.
    this.identified(identity, user);
    await this.answerDialogs();
  }

  async create(identity: Identity, email?: string): Promise<void> {
    if (!(await button(this.panel(), 'Crear usuario').count())) return this.identify(identity);
    this.say(`creates ${identity.name}${email ? ` with the address ${email}` : ''}`);
    if (email) {
      // The identity is changed before it is noted as decided, so the new address counts as part
      // of the decision.
      identity.email = email;
      await field(this.panel(), 'Correo electrónico').last().fill(email);
    }
    // Null stands for a user who does not exist yet.
    this.identified(identity, null);
    await button(this.panel(), 'Crear usuario').click();
    await this.answerDialogs();
  }

  private identified(identity: Identity, user: string | null): void {
    this.decided.identify(identity, user);
    // A new decision on the applicant opens the question of the tutors again, so earlier questions
    // no longer count.
    if (identity === this.decided.applicant) this.asked.clear();
    else this.asked.add(identity);
  }

  async tutorOnScreen(): Promise<Identity> {
    const tab = await this.page.getByRole('tab', { selected: true }).innerText();
    // The tab carries the number of the tutor: "(2" gives index 1. Call this only while a tutor's
    // step is selected, as other tabs have no such number.
    return this.decided.tutors[Number(/\((\d)/.exec(tab)![1]) - 1];
  }

  /** Chooses between the request and the club's record where nobody has chosen yet. */
  async answerDifferences(): Promise<void> {
    for (const difference of await this.panel().getByRole('radiogroup').all()) {
      // A difference already answered, by the room or in an earlier visit, keeps its answer.
      if (await difference.getByRole('radio', { checked: true }).count()) continue;
      const name = (await difference.getAttribute('aria-label'))!;
      const choice = difference.getByRole('radio', { name: this.pick(['En la solicitud: ', 'En la ficha: ']) });
      await choice.check();
      // Takes the quoted label out of the snapshot: radio "En la ficha: 600 111 222" becomes En la
      // ficha: 600 111 222, and the part after the colon is what was chosen.
      const text = (await choice.ariaSnapshot()).replace(/.*?radio "(.*?)".*/s, '$1');
      this.say(`${name}: ${text}`);
      if (name.startsWith('Tel')) this.decided.choose('phone', text.split(': ')[1]);
      else if (name.startsWith('Talla')) this.decided.choose('size', text.split(': ')[1]);
      else if (name.startsWith('Documento')) this.decided.choose('document', text.split(', ').at(-1)!);
      else this.decided.chosen[name.startsWith('IBAN') ? 'account' : 'card'] = lastDigits(text);
      // Besides its last digits, the decisions are given the whole text of the chosen account.
      if (name.startsWith('IBAN')) this.decided.takeAccount(text);
    }
  }

  async showMethods(): Promise<void> {
    if (await button(this.panel(), 'Continuar').count()) await this.press('Continuar');
    for (const [what, method] of Object.entries(this.decided.methods)) {
      const payment = this.panel().getByRole('group', { name: what, exact: true });
      // Payments not charged, left open as "any" or absent from this step have nothing to compare.
      if (!method || method === 'any' || !(await payment.count())) continue;
      this.compare(
        `"${what}" in "Datos de pago"`,
        await select(payment, 'Método de pago').innerText(),
        methodNames[method],
      );
    }
  }

  /** Charges one payment in another way than the family has chosen, also in one that its price does not name. */
  async changeLine(): Promise<void> {
    const { methods, payments } = this.decided;
    const charged = payments.filter(({ what, value }) => value && methods[what]);
    // Grouped movements no longer stand for one payment each, so there is no single line to
    // change.
    if (this.decided.isGrouped || !charged.length) return;
    const payment = this.pick(charged);
    await runRowAction(this.panel().getByRole('row').filter({ hasText: payment.what }), 'Editar');
    const dialog = this.page.getByRole('dialog');
    // The counts below do not wait, so the dialog has to be filled before they are taken.
    await expect(field(dialog, 'Concepto')).toBeVisible();
    // Another account or card would have to be typed in the step before.
    const codes = ['CAS', 'TRA', 'DOM', 'STR'].filter((code, index) => index < 2 || this.decided.uses(code));
    const list = select(dialog, 'Método de pago');
    if (await list.count()) {
      const offered = await optionsOf(list);
      // Only what the dialog offers as well can be drawn.
      const code = this.pick(codes.filter((code) => offered.includes(methodNames[code])));
      await choose(list, methodNames[code]);
      methods[payment.what] = code;
      this.say(`charges "${payment.what}" by ${code}`);
    }
    const sections = select(dialog, 'Sección');
    // A section already there is left alone. One that is chosen here belongs to this payment only.
    if ((await sections.count()) && !(await sections.innerText()).trim()) {
      payment.section = this.pick(['Baloncesto', 'Fútbol sala']);
      await choose(sections, payment.section);
    }
    await button(dialog, 'Guardar cambios').click();
    await expect(dialog).toBeHidden();
  }

  /** Types the account or the card that a method lacks. */
  async fillMissing(): Promise<void> {
    const save = button(this.panel(), 'Guardar');
    const add = this.panel().getByRole('button', { name: /^Añadir (IBAN|titular|tarjeta)/ });
    // Opens the form only if none is open. With neither a form nor a button to add one, nothing is
    // missing and the loop below does not run.
    if (!(await save.count()) && (await add.count())) await add.first().click();
    await this.answerDialogs();
    // The loop ends only when no "Guardar" is left, so fillAccount and fillCard have to save what
    // they type. Should a second form follow, it is filled as well.
    while (await save.count()) {
      const isAccount = (await field(this.panel(), 'IBAN').count()) > 0;
      const number = this.pick(isAccount ? accounts : cards);
      if (isAccount) await fillAccount(this.page, number, accountHolder);
      else await fillCard(this.page, number);
      await this.answerDialogs();
      this.type(isAccount ? 'account' : 'card', lastDigits(number));
    }
  }

  /** A movement that stands for several payments belongs to no section or registration by itself. */
  async placeGroups(): Promise<void> {
    if (!this.decided.isGrouped) return;
    const section = this.pick(['Baloncesto', 'Fútbol sala']);
    for (const row of await this.panel().locator('.content-row').all()) {
      // What costs nothing is not charged.
      if (/(?<!\d)0,00/.test(await row.innerText())) continue;
      await runRowAction(row, 'Editar');
      const dialog = this.page.getByRole('dialog');
      await choose(select(dialog, 'Sección'), section);
      await choose(select(dialog, 'Inscripción'), this.registration.title);
      await button(dialog, 'Guardar cambios').click();
      await expect(dialog).toBeHidden();
    }
    // All the groups got the same section, so it is noted once, after the last of them.
    this.type('section', section);
  }

  // What the room shows

  private compare(what: string, shown: string, decided: string): void {
    // A containing text is enough, so "25,00 €" fits "25,00". A later right showing removes an
    // earlier fault under the same name, so only the last state of each thing counts.
    if (shown.includes(decided)) this.misshown.delete(what);
    else this.misshown.set(what, `${what} is shown as "${shown}" in place of "${decided}"`);
  }

  async readAnswers(): Promise<void> {
    const { phone, size } = this.decided.chosen;
    // Read from the field itself, because the text of an input is not part of the page's text.
    if (phone) this.compare('phone', await field(this.panel(), 'Teléfono de contacto 1').inputValue(), phone);
    const { size: name } = this.registration;
    if (name) this.compare('size', await select(this.panel(), name).innerText(), size!);
  }

  private comparePeople(text: string, facts: string[]): void {
    const { applicant, tutors } = this.decided;
    const kind = ({ user }: Identity) => (user ? 'Usuario existente' : 'Nuevo usuario');
    const shown = (label: string) => facts.filter((text) => text.startsWith(`${label}:`));
    const strangers = this.decided.strangers();
    const compare = (label: string, people: Identity[]) => {
      const texts = shown(label);
      this.compare(`the number of "${label}"`, String(texts.length), String(people.length));
      for (const [position, person] of people.entries()) {
        // A missing line counts as empty text, so it becomes a fault in words and does not break
        // off the walk.
        const text = texts[position] ?? '';
        for (const part of [this.decided.nameOf(person), kind(person)])
          this.compare(`${part} of "${label}" ${position + 1}`, text, part);
        const isMarked = text.includes('Nuevo tutor');
        // Compared both ways: a stranger without the mark is a fault, and so is a mark on somebody
        // who is no stranger.
        this.compare(`the mark of "${label}" ${position + 1}`, String(isMarked), String(strangers.includes(person)));
      }
    };
    compare('Solicitante', [applicant]);
    const name = this.decided.nameOf(applicant);
    // Expected only for a request sent without signing in and linked to a user whose name does not
    // begin with the one given. "Ana López" linked to "Ana López Gil" needs no warning.
    if (!this.request.userId && applicant.user && !name.startsWith(applicant.name))
      this.compare('the warning of another name', text, `El nombre es distinto: ${applicant.name} / ${name}`);
    compare('Tutor', tutors);
    for (const { concept, section } of this.decided.charges())
      if (section) this.compare(`the section of "${concept}"`, shown('Sección').join(), section);
    // Requests left pending are not looked for in the summary, as nothing happens to them.
    const others = Object.entries(this.decided.fates).filter(([, fate]) => fate !== 'Dejar pendiente');
    for (const [title, fate] of others) this.compare(`"${title}"`, shown(fate).join(), title);
  }

  /** Reads what stands above the last button. */
  private async readSummary(): Promise<void> {
    const { chosen, methods } = this.decided;
    const text = await this.panel().innerText();
    const summary = this.page.getByRole('region', { name: 'Resumen' });
    this.comparePeople(text, await summary.getByRole('listitem').allInnerTexts());
    for (const [what, code, digits] of [
      ['account', 'DOM', /IBAN: .*?[*…] ?(\d{4})/],
      ['card', 'STR', /Tarjeta: .*?[*…] ?(\d{4})/],
    ] as const) {
      // Takes the four digits after the masking: "IBAN: ES79 **** 6789" gives 6789. No match gives
      // empty text.
      const shown = digits.exec(text)?.[1] ?? '';
      // If nobody has chosen an account or card, the one shown first is taken as decided, and
      // later showings and the stored data are held to it.
      if (this.decided.uses(code)) this.compare(what, shown, (chosen[what] ??= shown));
      else this.misshown.delete(what);
    }
    const rows = this.panel().getByRole('row');
    if (this.decided.isGrouped)
      for (const { method, value } of this.decided.charges()) {
        const texts = await rows.filter({ hasText: shownMethods[method] }).allInnerTexts();
        // Values are in cents and shown with a comma: 4550 is looked for as 45,50 among the
        // movements by that method.
        this.compare(`a movement by ${method}`, texts.join(), (value / 100).toFixed(2).replace('.', ','));
      }
    else
      for (const [what, method] of Object.entries(methods)) {
        const text = await rows.filter({ hasText: what }).innerText();
        // Where any method would do, the one shown becomes the decision, and from then on it must
        // stay.
        if (method === 'any')
          methods[what] = Object.keys(shownMethods).find((code) => text.includes(shownMethods[code]));
        else this.compare(`"${what}"`, text, method ? shownMethods[method] : '0,00');
      }
    // Only notices of requests that are being validated must be read, and one about a payment that
    // is no longer charged may be absent.
    for (const told of (this.registration.told ?? []).filter((told) => this.decided.isValidated(told)))
      if (text.includes(told.text) || (told.what && !methods[told.what])) this.misshown.delete(told.text);
      else this.misshown.set(told.text, `nobody reads "${told.text}" in the last step`);
  }
}
