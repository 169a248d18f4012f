import type { FiscalData } from '@core/records';

const months: [name: string, days: number][] = [
  ['enero', 31],
  ['febrero', 28],
  ['marzo', 31],
  ['abril', 30],
  ['mayo', 31],
  ['junio', 30],
  ['julio', 31],
  ['agosto', 31],
  ['septiembre', 30],
  ['octubre', 31],
  ['noviembre', 30],
  ['diciembre', 31],
];

export const fiscalMonths = months.map(([name], index) => ({ id: index + 1, name }));

/** Until a month is chosen, all 31 days are offered. */
export function fiscalDays(month: number | null) {
  const length = month ? months[month - 1][1] : 31;
  return Array.from({ length }, (_, index) => ({ id: index + 1, name: String(index + 1) }));
}

/** Writes the start of the fiscal year: "15 de octubre". */
export function getFiscalDate({ fiscalDay, fiscalMonth }: Partial<FiscalData> = {}): string {
  return fiscalDay && fiscalMonth ? `${fiscalDay} de ${months[fiscalMonth - 1]?.[0]}` : '-';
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
