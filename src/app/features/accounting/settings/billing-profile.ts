import type { FiscalData } from '@core/records';
import type { DateService } from '@core/services/date.service';

const monthLengths = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];

export const fiscalMonths = (dates: DateService) =>
  monthLengths.map((_, index) => ({
    id: index + 1,
    name: dates.getLocalDate(new Date(2000, index), 'string', 'MMMM'),
  }));

/** Until a month is chosen, all 31 days are offered. */
export function fiscalDays(month: number | null) {
  const length = month ? monthLengths[month - 1] : 31;
  return Array.from({ length }, (_, index) => ({ id: index + 1, name: String(index + 1) }));
}

/** Writes the start of the fiscal year: "15 de octubre". */
export function getFiscalDate(profile: Partial<FiscalData> | undefined, dates: DateService): string {
  const { fiscalDay, fiscalMonth } = profile ?? {};
  if (!fiscalDay || !fiscalMonth) return '-';
  const day = dates.getLocalDate(new Date(2000, fiscalMonth - 1, fiscalDay));
  return dates.getLocalDate(day, 'string', day.locale() === 'es' ? 'D [de] MMMM' : 'D MMMM');
}

const plainLetters: Record<string, string> = { Á: 'A', É: 'E', Í: 'I', Ó: 'O', Ú: 'U', Ñ: 'N' };

/** Returns the four characters that identify a profile, each drawn from its name or its tax id. */
export function generateSEPACode(name: string, cif: string, random = Math.random): string {
  const sources = [[...name.toUpperCase().replace(/[\s!@#$^&%*()+=\-[\]/{}|:<>?,.]/g, '')], [...cif]];
  if (sources.some((source) => !source.length)) return '';
  const draw = <T>(list: T[]) => list[Math.floor(random() * list.length)];
  return Array.from({ length: 4 }, () => draw(draw(sources)))
    .map((character) => plainLetters[character] ?? character)
    .join('');
}
