/*
 * Judges a person by the rules of registrations and, on refusal, builds the HTML that tells why.
 * Two kinds of rules apply: the options of required product groups, and the access rules of
 * private registrations. checkUser() settles the person's traits, then asks isEnable() and
 * canRegister() about each record, while the reason functions read the same rules again to put
 * them into words. A new limit therefore belongs in both places, or people would be refused
 * without being told the cause.
 */
import type { Applicant, Id, InscriptionRecord, Me, ProductGroupSub, RoleCode, ShopProductRecord } from '@core/records';
import { acceptedRoles } from '@core/rights';
import { escapeHtml } from '@shared/text/escape-html';
import { withColon } from '@shared/text/label.pipe';
import { isOpen } from './opening-days';
import { isSoldOut } from '../payment/products';
import { checkBirthdate, checkGenders, traitsOf, yearsText } from './limits';
import type { Traits, Translate, YearLimits } from './limits';

export interface ProductGroupEligibility {
  required: boolean;
  subGroups: Pick<ProductGroupSub, 'minBirthdate' | 'maxBirthdate' | 'gender' | 'stock'>[];
}

/** The rules of one registration. One without product data has only its id, and admits everybody. */
export interface InscriptionEligibility {
  id: Id;
  title?: string;
  inscription?: Pick<InscriptionRecord, 'initialDate' | 'finalDate' | 'private' | 'privateData'>;
  products?: ProductGroupEligibility[];
  /** The teams to which a private registration is limited. */
  teams?: { id: Id; name: string }[];
}

/**
 * A role entry has its code either directly or under role; the direct one wins.
 */
export type Candidate = Applicant &
  Traits & { roles?: { code?: RoleCode; role?: { code: RoleCode }; teamRole?: { teamId: Id }[] | null }[] };

/** `why` is HTML. */
export type Verdict = { isValid: true; why?: undefined } | { isValid: false; why: string };

export interface Judging {
  translate: Translate;
  language?: string | null;
  me?: Me;
  now?: Date;
}

/**
 * Optional groups are kept here; checkUser() passes over them, but asksGender() counts them.
 */
export function parseInscriptionProduct({ productGroup }: ShopProductRecord): ProductGroupEligibility[] {
  return productGroup.map(({ mandatory, productGroupSub }) => ({ required: mandatory, subGroups: productGroupSub }));
}

export function asksGender(records: readonly InscriptionEligibility[]): boolean {
  return records.some(({ products = [] }) => products.some(({ subGroups }) => subGroups.some(({ gender }) => gender)));
}

/** A group is enabled when one and the same option admits the person and has a place left. */
export function isEnable({ subGroups }: ProductGroupEligibility, person: Traits) {
  // checkBirthdate() and checkGenders() give something truthy when the option bars the person,
  // hence the negations. Filtering twice makes one option pass both: boys of 2010 to 2012 and
  // girls of 2013 to 2015 together admit no girl of 2011.
  const ofAge = subGroups.filter((option) => !checkBirthdate(option, person));
  const admitting = ofAge.filter((option) => !checkGenders(option, person));
  // Asks the admitting options for places or, if there are none, the whole group, so that someone
  // barred by age isn't told "sold out" while other options have places. A group without options
  // counts as sold out, because every() is true for an empty list.
  const hasStock = !(admitting.length ? admitting : subGroups).every(isSoldOut);
  // genderErr looks at the options for the person's age if there are any, so an option for another
  // age can't hide that gender is the obstacle.
  return {
    hasStock,
    enable: hasStock && admitting.length > 0,
    dateErr: !ofAge.length,
    genderErr: (ofAge.length ? ofAge : subGroups).every((option) => checkGenders(option, person)),
  };
}

/** Checks the access rules of a private registration. An empty list sets no limit. */
export function canRegister(
  record: InscriptionEligibility,
  person: Traits,
  held: Required<Candidate>['roles'],
): boolean {
  const { years, roles, teams } = accessRules(record);
  const codeOf = ({ code, role }: (typeof held)[number]) => code ?? role?.code;
  // Whoever follows a team is not in it.
  const inTeams = held.filter((entry) => acceptedRoles.some((code) => code === codeOf(entry)));
  const isInTeam = ({ id }: { id: Id }) =>
    inTeams.some(({ teamRole }) => teamRole?.some(({ teamId }) => teamId === id));
  // All three limits must hold, each through any one of its entries. Role and team may be met by
  // different entries of the person, but the team only by one with an accepted role.
  return (
    (!years.length || years.some((range) => !checkBirthdate(range, person))) &&
    (!roles.length || held.some((entry) => roles.some((wanted) => wanted === codeOf(entry)))) &&
    (!teams.length || teams.some(isInTeam))
  );
}

/** Judges a person against every registration, in order. A closed or sold-out one ends the walk. */
export function checkUser(
  records: readonly InscriptionEligibility[],
  person: Candidate,
  isApplicant: boolean,
  { translate, language = null, me, now = new Date() }: Judging,
): Verdict {
  // Settled once, so that product groups and access rules judge the same traits.
  const traits = traitsOf(person, me);
  const refuse = (key: string, names?: string): Verdict => ({ isValid: false, why: translate(key, { names }) });
  const blocks: string[] = [];
  for (const record of records) {
    if (!record.inscription) continue;
    const title = escapeHtml(record.title);
    // Returning here drops the reasons gathered from earlier records: only the closed registration
    // is named.
    if (!isOpen(record.inscription, now)) return refuse('module.registrations.not_available_form', title);
    // Only the first required group that bars the person is found and explained.
    const barred = record.products?.find((group) => group.required && !isEnable(group, traits).enable);
    if (barred && !isEnable(barred, traits).hasStock) return refuse('module.registrations.not_stock_first');
    if (!barred && canRegister(record, traits, person.roles ?? [])) continue;
    // Access rules are listed in full, even those the person meets: someone with the right role
    // but the wrong team reads both lines.
    const reasons = [
      ...(barred ? groupReasons(barred, traits, translate) : []),
      ...accessReasons(record, translate, language),
    ];
    // Team names and translations enter the HTML here, so each reason is escaped, after the empty
    // ones have been dropped. The title was escaped above and mustn't be escaped again.
    const items = reasons.filter(Boolean).map((reason) => `<li>${escapeHtml(reason)}</li>`);
    blocks.push(`<p><b>${title}</b></p><ul>${items.join('')}</ul>`);
  }
  if (!blocks.length) return { isValid: true };
  return refuse(isApplicant ? 'module.store.cannot_purchase_date' : 'module.store.cannot_buy_because', blocks.join(''));
}

/**
 * For a public registration years and roles come out empty, whatever its privateData holds. Teams
 * are taken as the record gives them.
 */
function accessRules({ inscription, teams = [] }: InscriptionEligibility) {
  const { dates, roles } = (inscription?.private && inscription.privateData) || {};
  const years = (dates ?? []).map(({ min, max }) => ({ minBirthdate: min, maxBirthdate: max }));
  return { years, roles: roles ?? [], teams };
}

/**
 * Options often share their years, so equal texts are merged: two options for 2010 to 2012 name
 * the range once.
 */
function yearsTexts(ranges: readonly YearLimits[], translate: Translate): string {
  return [...new Set(ranges.map((range) => yearsText(range, translate)))].filter(Boolean).join(', ');
}

function groupReasons(group: ProductGroupEligibility, person: Traits, translate: Translate): string[] {
  const { dateErr, genderErr } = isEnable(group, person);
  return [
    dateErr ? yearsTexts(group.subGroups, translate) : '',
    genderErr ? translate('module.registrations.not_gender') : '',
  ];
}

/**
 * A list without entries gives an empty text, which checkUser() filters out, so an unlimited
 * aspect isn't mentioned.
 */
function accessReasons(record: InscriptionEligibility, translate: Translate, language: string | null): string[] {
  const { years, roles, teams } = accessRules(record);
  const line = (key: string, names: string[]) =>
    names.length ? `${withColon(translate(key), language)} ${names.join(', ')}` : '';
  return [
    yearsTexts(years, translate),
    line(
      'global.common.roles',
      roles.map((code) => translate(`global.roles.${code}`)),
    ),
    line(
      'global.common.teams',
      teams.map(({ name }) => name),
    ),
  ];
}
