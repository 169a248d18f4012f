import type { InscriptionRequest } from '../demo-api/data/registrations.ts';
import { nameOf } from './club-records.ts';
import type { Club, Facts } from './club-records.ts';
import { formAccount, methodNames, sentAccount, sentCard } from './sent-requests.ts';
import type { Payment, Registration } from './sent-requests.ts';

/** Somebody of a request: their data as corrected, and who they are. */
export interface Identity {
  name: string;
  email: string;
  birthdate: string;
  /** null for a new user, and undefined as long as nobody has decided. */
  user?: string | null;
  isPayer: boolean;
}

/** The state of a request by what the office does with it. */
export const fates = { Validar: 5, Rechazar: 3, 'Dejar pendiente': 2 };
export type Fate = keyof typeof fates;

/** Answers and choices that are told by one text. */
type Choice = 'phone' | 'size' | 'document' | 'section' | 'team' | 'account' | 'card';

export const codes = Object.fromEntries(Object.entries(methodNames).map(([code, name]) => [name, code]));
const leaguePrices: Record<string, number> = { Ficha: 120, Equipación: 3630 };
export const sizes = { Talla: ['8', '10', '12', '14', 'S', 'M'], 'Talla de camiseta': ['S', 'M', 'L', 'XL'] };

export const lastDigits = (text: string) => text.replace(/\D/g, '').slice(-4);
export const isChild = ({ birthdate }: { birthdate: string }) =>
  new Date(birthdate) > new Date(Date.now() - 18 * 31_557_600_000);

/** Leaves out of a list what the other one holds, too. */
const textOf = (value: unknown, other: unknown) =>
  JSON.stringify(Array.isArray(value) ? value.filter((entry) => !(other as unknown[]).includes(entry)) : value);

/** What the office has decided last about a request. That must be stored, whatever came between, and nothing else. */
export class Decisions {
  readonly applicant: Identity;
  readonly tutors: Identity[];
  readonly payments: Payment[];
  /** By what is paid. Nothing for what is not charged, and "any" until the room has shown one that the club still takes. */
  readonly methods: Record<string, string | undefined> = {};
  /** What is paid alike becomes one movement. */
  isGrouped = false;
  /** What becomes of the other requests of the same order, by their titles. */
  readonly fates: Readonly<Record<string, Fate>>;
  /** The account and the card are known by their last digits, unless somebody else pays since the office typed them. */
  readonly chosen: Partial<Record<Choice, string>>;
  private readonly typed: Partial<Record<Choice, string>> = {};
  /** The user whose account gets another holder at the end. */
  private withNewHolder?: string | null;
  private readonly request: InscriptionRequest;
  private readonly registration: Registration;
  private readonly before: Club;

  constructor(
    request: InscriptionRequest,
    registration: Registration,
    before: Club,
    fates: Readonly<Record<string, Fate>> = {},
  ) {
    [this.request, this.registration, this.before, this.fates] = [request, registration, before, fates];
    const { userId, userData, tutorData } = request;
    const identity = (person: typeof userData = {}, user?: string | null, isPayer = false): Identity => {
      const { name, email, birthdate } = this.userWith(user) ?? { email: '', ...person, name: nameOf(person) };
      return { name, email, birthdate: birthdate ?? '', user: user ?? undefined, isPayer };
    };
    this.applicant = identity(userData, userId, !tutorData.some(({ owner }) => owner));
    this.tutors = tutorData.map((tutor) => identity(tutor.userData, tutor.userId, tutor.owner));
    const { pays, payments } = registration;
    const league = pays ? Object.entries(leaguePrices) : [];
    const sent: Payment[] =
      payments ?? league.map(([what, value]) => ({ what, concept: what, value, method: codes[pays!] }));
    this.payments = sent.filter((payment) => this.isValidated(payment)).map((payment) => ({ ...payment }));
    for (const { what, method } of this.payments) this.methods[what] = method;
    this.chosen = { ...this.sentAnswers(), ...this.sentPayment() };
  }

  /** Whether the office accepts the registration to which something belongs. */
  isValidated({ of = '' }: { of?: string }): boolean {
    return (this.fates[of] ?? 'Validar') === 'Validar';
  }

  private userWith(id?: string | null): Facts | undefined {
    return id ? this.before.get(id) : undefined;
  }

  private sentAnswers(): Partial<Record<Choice, string>> {
    const answers = JSON.stringify([this.request.data, this.request.auxForm]);
    const place = /Talla":(\d)/.exec(answers)?.[1];
    return {
      phone: /"phone1":"(\d+)"/.exec(answers)?.[1],
      document: /"identificationDocument":"(\w+)"/.exec(answers)?.[1],
      size: place ? sizes.Talla[Number(place)] : /"sizeShirt":"(\w+)"/.exec(answers)?.[1],
    };
  }

  private sentPayment(): Partial<Record<Choice, string>> {
    const { account, card } = this.userWith(this.request.ownerId) ?? {};
    const { asks = {}, payments = [] } = this.registration;
    // A child's form holds no account of a parent. One without its holder is asked for once more where it is debited.
    const isCharged = payments.some(({ value, sent }) => value && sent === 'DOM');
    const isWhole = !!asks['Titular de la cuenta'] || !isCharged;
    const typed = this.applicant.isPayer && asks['IBAN'] && isWhole ? formAccount : sentAccount;
    return { account: account || lastDigits(typed), card: card || lastDigits(sentCard) };
  }

  type(what: Choice, text: string): void {
    this.chosen[what] = this.typed[what] = text;
    const payer = this.userWith(this.payer().user);
    // A user's account or card is stored as soon as it is typed.
    if (payer && (what === 'account' || what === 'card')) payer[what] = text;
    if (payer && what === 'account') payer.holder = accountOwner;
  }

  /** The office takes one of the two texts that the room offers, in place of what it has typed. */
  choose(what: 'phone' | 'size' | 'document', text: string): void {
    this.chosen[what] = text;
    delete this.typed[what];
  }

  /** The account of the request comes with its own holder. */
  takeAccount(text: string): void {
    if (text.startsWith('En la solicitud')) this.withNewHolder = this.payer().user;
  }

  /** Somebody is linked to a user, or is to be created. Another applicant has other tutors. */
  identify(identity: Identity, user: string | null): void {
    identity.user = user;
    if (identity === this.applicant) {
      for (const [position, { userId }] of this.request.tutorData.entries()) this.tutors[position].user = userId;
      Object.assign(this.chosen, this.sentAnswers(), this.typed);
    }
    if (this.request.ownerId) return;
    const { account, card } = this.sentPayment();
    this.chosen.account = this.typed.account ? undefined : account;
    this.chosen.card = this.typed.card ? undefined : card;
  }

  /** Whoever signed in to send the request pays, or else a parent. */
  private payer(): Identity {
    const { ownerId: user } = this.request;
    const payer = [this.applicant, ...this.tutors].find(({ isPayer }) => isPayer)!;
    return user ? { ...payer, user } : payer;
  }

  nameOf({ user, name }: Identity): string {
    return this.userWith(user)?.name ?? name;
  }

  uses(code: string): boolean {
    return this.payments.some(({ what, value }) => value && this.methods[what] === code);
  }

  /** Returns the movements. Dues are never merged with anything else. */
  charges(): { concept: string; method: string; value: number; section?: string }[] {
    const charged = this.payments.flatMap(({ section = this.chosen.section, ...payment }) => {
      const method = this.methods[payment.what];
      return method && payment.value ? [{ ...payment, method, section }] : [];
    });
    const merged = Map.groupBy(charged, ({ what, method, dues }) => (this.isGrouped && !dues ? method : what));
    return [...merged.values()].flatMap(([first, ...others]) => {
      const { method, dues = 1 } = first;
      const concept = this.isGrouped ? this.registration.title : first.concept;
      const section = this.isGrouped ? this.chosen.section : first.section;
      const value = others.reduce((sum, other) => sum + other.value, first.value);
      return Array.from({ length: dues }, () => ({ concept, method, value, section }));
    });
  }

  /** Whether the office can tell what becomes of each payment once those that are alike are merged. */
  mayBeGrouped(): boolean {
    return (
      !Object.values(this.methods).includes('any') && !(this.registration.payments && this.registration.others?.length)
    );
  }

  /** Returns those who become tutors of the applicant. */
  newTutors(): Identity[] {
    const applicant = this.userWith(this.applicant.user);
    if (!isChild(applicant ?? this.applicant)) return [];
    return this.tutors.filter((tutor) => !applicant?.tutors.includes(this.nameOf(tutor)));
  }

  /** Returns those who get access to a child whom the club knows. */
  strangers(): Identity[] {
    return this.applicant.user ? this.newTutors() : [];
  }

  /** Returns in words what is stored otherwise than it was decided, and whatever else has changed. */
  faults(after: Club): string[] {
    return [...this.brokenAccounts(after), ...this.otherFaults(after)];
  }

  /** An account is of no use without its holder. Nobody's account loses the holder or their document. */
  private brokenAccounts(after: Club): string[] {
    const { user, name: newName } = this.payer();
    return [...after].flatMap(([id, { name, account, holder }]) => {
      const before = this.before.get(id);
      const isPayer = before ? id === user : name === newName;
      const isBroken = before?.account
        ? account === before.account &&
          (before.holder && id !== this.withNewHolder ? holder !== before.holder : holder.startsWith(','))
        : isPayer && this.uses('DOM') && holder.startsWith(',');
      return isBroken ? [`the account of ${name} belongs to "${holder}" now`] : [];
    });
  }

  private otherFaults(after: Club): string[] {
    const expected = this.expected();
    const stored = new Map([...after].map(([id, facts]) => [this.before.has(id) ? id : facts.name, facts]));
    return [...new Set([...stored.keys(), ...expected.keys()])].flatMap((id) => {
      const [is, should] = [stored.get(id), expected.get(id)];
      if (!is || !should) return `${id} is ${is ? 'stored, although nobody has decided so' : 'not stored'}`;
      return Object.entries(should).flatMap(([name, value]) => {
        const now = is[name as keyof Facts];
        if (value === undefined || JSON.stringify(now) === JSON.stringify(value)) return [];
        return `${is.name}: ${name} is stored as ${textOf(now, value)} in place of ${textOf(value, now)}`;
      });
    });
  }

  /** Returns what must be known of everybody from now on. New people are listed by their names. */
  private expected(): Map<string, Partial<Facts>> {
    const expected = new Map<string, Partial<Facts>>(this.before);
    const change = (identity: Identity, changes: (known: Partial<Facts>) => Partial<Facts>) => {
      const key = identity.user ?? identity.name;
      const { name, email, birthdate } = identity;
      const known = expected.get(key) ?? { name, email, birthdate, tutors: [], teams: [], movements: [] };
      expected.set(key, { ...known, ...changes(known) });
    };
    const { phone, size, document, team, account, card } = this.chosen;
    const movements = this.charges().map(({ concept, value, method, section }) =>
      [concept, value, method, section, this.nameOf(this.payer())].join(', '),
    );
    const tutors = this.newTutors();
    change(this.applicant, (known) => ({
      ...{ phone, roles: undefined },
      // Whoever comes from elsewhere gets a record in this club.
      ...(!known.roles?.length && { others: undefined }),
      ...(this.registration.size === 'Talla de camiseta' && { size }),
      ...(this.registration.asks?.['IBAN'] && { account: undefined, holder: undefined }),
      documents: [...new Set([...(known.documents ?? []), document ?? []].flat())].sort(),
      tutors: [...known.tutors!, ...tutors.map((tutor) => this.nameOf(tutor))].sort(),
      teams: [...new Set([...known.teams!, team ?? []].flat())].sort(),
      movements: [...known.movements!, ...movements],
    }));
    for (const tutor of this.tutors) change(tutor, () => ({ roles: undefined }));
    const charged = { ...(this.uses('DOM') && { account }), ...(this.uses('STR') && { card }) };
    // Unused payment data may be stored or not.
    change(this.payer(), () => ({ account: undefined, card: undefined, holder: undefined, ...charged }));
    return expected;
  }
}

export const accountHolder = 'Miriam Zamorano';
const accountOwner = `${accountHolder}, PA1234567`;
