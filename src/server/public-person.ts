import { addDays, dayOf, yearsBetween } from '../app/core/days/dates';
import type { Day } from '../app/core/records';

/** What public pages show of a person. */
const publicFields = ['id', 'username', 'firstName', 'lastName', 'biography', 'facebook', 'twitter'];
/** What no public page shows of the people in other responses, such as a team's players. */
const privateFields = [
  ...['email', 'userAddress', 'userCif', 'userClub', 'userDocumentation', 'userMedical'],
  ...['lastLogin', 'lockedStatus', 'registrationStatus'],
  ...['gender', 'birthplace', 'textBirthplace', 'civilState', 'userPaymentData'],
];
/** A private person's record has no name, and an incomplete one may lack any of these. */
const personFields = ['firstName', 'lastName', 'username', 'dataPrivacy'];
/** What a team keeps about its players for its staff. */
const staffFields = ['coachOpinion', 'licenseNumber'];
/** The same in parts of a player's record. Forms and settings have fields of these names too, which must stay. */
const staffFieldsByPart = new Map([
  ['playerOne', ['attendance']],
  ['userDataSeason', ['weight', 'wingspan', 'laterality', 'equipment']],
]);

/** Everything that the rendering server reads stands in the page's source, so a person's other fields are left out. */
export function publicBody(url: string, body: unknown): unknown {
  if (!/\/users\?/.test(url) || !Array.isArray(body)) return withoutPrivateFields(body);
  return body.map((person: object) =>
    Object.fromEntries(Object.entries(person).filter(([field]) => publicFields.includes(field))),
  );
}

/** Changes the record itself. Of a birth date it keeps what the pages show, the age. */
function withoutPrivateFields(value: unknown, part = ''): unknown {
  if (typeof value !== 'object' || !value) return value;
  const record = value as Record<string, unknown>;
  const isPerson = personFields.some((field) => field in record);
  const isForStaff = (field: string) => staffFields.includes(field) || staffFieldsByPart.get(part)?.includes(field);
  for (const field in record) {
    if (field === 'birthdate' && record[field]) record[field] = dayOfSameAge(String(record[field]));
    // Pages ask only whether the club has an account there.
    else if (field === 'twitterToken') record[field] &&= 'linked';
    else if (isForStaff(field) || (isPerson && privateFields.includes(field))) delete record[field];
    else withoutPrivateFields(record[field], field);
  }
  return value;
}

/** About half a year after the last birthday, so that browsers in other time zones count the same age. */
function dayOfSameAge(birthdate: Day): Day {
  const today = dayOf(new Date());
  const [year, month] = addDays(today, -183).split('-');
  return `${Number(year) - yearsBetween(birthdate, today)}-${month}-01`;
}
