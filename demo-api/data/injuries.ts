/*
 * Creates the sample injuries of club 1, with the healthcare providers and treatments that go with
 * them. A local helper fills in an injury's defaults and numbers it by its place in the list, and
 * the treatments and providers are tied to injuries by those numbers. Dates are counted from
 * `today`, so the cases keep their stage of recovery whenever the data is built.
 */
import type { HealthcareRecord, InjuryRecord, InjuryTreatmentRecord } from '../../src/app/core/records/activity.ts';
import { addDays, dayOf } from './calendars.ts';
import type { Person } from './people.ts';

/**
 * These patterns match joined fields by their prefix. A key such as `userId` has no underscore
 * after `user`, so it stays in the record.
 */
type Joined = `user_${string}` | `medicalManager_${string}` | 'healthcare_title';

export type Injury = Omit<InjuryRecord, Joined | 'injuryBodypart' | 'injuryType' | `injuryTreatment${string}`> & {
  clubId: string;
  bodyPart: string[];
  type: string[];
};
export type Treatment = Omit<InjuryTreatmentRecord, Joined>;

/**
 * Ids come from the position, starting at 1. The injuries below refer to them, so a new name
 * belongs at the end: placed first, it would turn every '2' into another term.
 */
const terms = (...names: string[]) =>
  names.map((name, index) => ({ id: String(index + 1), title: `module.injuries.${name}` }));
export const injuryZones = terms('head', 'upper-limbs', 'hip', 'down-limbs');
export const injuryTypes = terms('bone', 'joint', 'ligamentous', 'muscular', 'tendinous');

export function createInjuries(
  today: Date,
  { people, squads }: { people: Person[]; squads: Record<string, { players: string[] }> },
) {
  const inDays = (days: number) => `${addDays(dayOf(today), days)}T00:00:00.000Z`;
  const idOf = (username: string) => people.find((person) => person.username === username)!.id;
  // `images(1, 2)` gives ids 1 and 2, and `images(3, 30)` continues with 3 to 32, so no id
  // repeats.
  const images = (first: number, count: number) =>
    Array.from({ length: count }, (_, index) => ({ id: String(first + index), fileId: `sample-${first + index}` }));

  const healthcares: (HealthcareRecord & { clubId: string })[] = [
    ['Fisioterapeuta del club', 'Martes y jueves en el pabellón.'],
    ['Mutua deportiva', 'Hace falta el parte de accidente.'],
    ['Urgencias del hospital', ''],
    ['module.injuries.other', ''],
  ].map(([title, description], index) => ({ id: String(index + 1), clubId: '1', title, description }));

  const injuries: Injury[] = [];
  // `more` is spread last and replaces the defaults. The order of calls matters, because the first
  // injury must get id 1 for the treatments.
  const add = (userId: string, title: string, days: number, more: Partial<Injury>) =>
    injuries.push({
      id: String(injuries.length + 1),
      clubId: '1',
      userId,
      title,
      injuryDate: inDays(days),
      description: null,
      medicalManagerId: null,
      healthcareId: null,
      estimatedDischargeDate: null,
      medicalDischargeDate: null,
      sportDischargeDate: null,
      injuryAs: null,
      severity: null,
      instant: null,
      bodyPart: [],
      type: [],
      injuryImage: [],
      ...more,
    });
  // Leaves out pla1, who already has the first injury. At least two other players must remain.
  const others = squads['11'].players.filter((id) => id !== idOf('pla1'));
  add(idOf('pla1'), 'Esguince de tobillo', -9, {
    description: '<p>Grado II en el tobillo derecho, al caer de un <strong>rebote</strong>.</p>',
    medicalManagerId: idOf('coa1'),
    healthcareId: '2',
    estimatedDischargeDate: inDays(12),
    injuryAs: 'contact',
    severity: 'moderate',
    instant: 'game',
    bodyPart: ['4'],
    type: ['2', '3'],
    injuryImage: images(1, 2),
  });
  // Between two stages: the medical discharge was three days ago, and the sport discharge is six
  // days ahead.
  add(others[0], 'Rotura de fibras', -30, {
    medicalDischargeDate: inDays(-3),
    sportDischargeDate: inDays(6),
    severity: 'moderate',
    bodyPart: ['3', '4'],
    type: ['4'],
  });
  add(others[1], 'Luxación de un dedo', -60, {
    medicalDischargeDate: inDays(-45),
    sportDischargeDate: inDays(-40),
    severity: 'mild',
    bodyPart: ['2'],
    type: ['2'],
  });
  add(squads['12'].players[0], 'Fractura de muñeca', -20, {
    severity: 'severe',
    bodyPart: ['2'],
    type: ['1'],
    injuryImage: images(3, 30),
  });
  // Keeps all the defaults, as the case of an injury with hardly any data.
  add(squads['16'].players[0], 'Sobrecarga', -4, {});

  // Both treatments belong to the first injury. One has ended, and the other began a day later and
  // has no final date.
  const treatments: Treatment[] = [
    {
      id: '1',
      injuryId: '1',
      title: 'Reposo y hielo',
      description: '<p>Tres veces al día.</p>',
      initDate: inDays(-9),
      finalDate: inDays(-5),
      medicalManagerId: null,
      healthcareId: null,
    },
    {
      id: '2',
      injuryId: '1',
      title: 'Propiocepción',
      description: '',
      initDate: inDays(-4),
      finalDate: null,
      medicalManagerId: idOf('coa1'),
      healthcareId: '1',
    },
  ];

  return { healthcares, injuries, treatments };
}
