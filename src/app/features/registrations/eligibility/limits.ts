import type { Applicant, Day, Me, ProductGroupSub } from '@core/records';

/** The limits that a product's option, or a private registration, sets on birth year and gender. */

export type Translate = (key: string, values?: Record<string, unknown>) => string;
export type YearLimits = Pick<ProductGroupSub, 'minBirthdate' | 'maxBirthdate'>;

export interface Traits {
  birthdate?: Day | null;
  gender?: string | null;
}

/** The session's own record wins for the signed-in user, whose applicant record holds only names. */
export function traitsOf(person: Applicant & Traits, me?: Pick<Me, 'id' | 'birthdate' | 'gender'>): Traits {
  const { birthdate, gender } = me && me.id === person.id ? me : (person.userData ?? person);
  return { birthdate, gender };
}

/** Returns true when the person fails. An unknown birth date passes: the office checks it with the request. */
export function checkBirthdate({ minBirthdate, maxBirthdate }: YearLimits, { birthdate }: Traits): boolean {
  if (!birthdate) return false;
  const year = Number(birthdate.slice(0, 4));
  return year < (minBirthdate || -Infinity) || year > (maxBirthdate || Infinity);
}

/** Returns true when the person fails, which one without a gender does. */
export function checkGenders(option: Pick<ProductGroupSub, 'gender'>, { gender }: Traits): boolean {
  return !!option.gender && option.gender !== gender;
}

export function yearsText({ minBirthdate: min, maxBirthdate: max }: YearLimits, translate: Translate): string {
  if (min && max) {
    return Number(min) === Number(max)
      ? translate('module.registrations.born_in', { year: min })
      : translate('module.registrations.born_between', { before_year: min, after_year: max });
  }
  if (min) return translate('module.registrations.born_after', { year: min });
  return max ? translate('module.registrations.born_before', { year: max }) : '';
}
