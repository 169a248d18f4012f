import type {
  Day,
  Id,
  InscriptionDefinition,
  InscriptionFields,
  InscriptionPrivateData,
  InscriptionQuestions,
  InscriptionRecord,
  ConditionLink,
  OptionalGroup,
  RoleCode,
} from '@core/records';
import { storedDay } from '../stored-registration';
import type { RegistrationName } from '../stored-registration';

/** A team to which a private registration is limited. Only its id is saved. */
export interface AccessTeamEntry {
  id: Id;
  name: string;
  description?: string | null;
  /** The title of its season: a team of last year often has the name of this year's. */
  season?: string;
}

export const accessTeamName = ({ name, season }: AccessTeamEntry): string => (season ? `${name} (${season})` : name);

export type BirthYearRange = InscriptionPrivateData['dates'][number];

export interface ChildGroupValues {
  id: Id | null;
  title: string;
  description: string;
  showMin: boolean;
  showMax: boolean;
  min: number | null;
  max: number | null;
  members: RegistrationName[];
}

export interface PriceLineValues {
  id: Id | null;
  description: string;
  price: number | null;
}

/** A picture as a data URL. A new one has the name of its file. */
export interface ImageValue {
  value: string;
  filename?: string;
}

/** What the builder and both editors hold of a registration, apart from the questions of its form. */
export interface RegistrationValues {
  title: string;
  description: string;
  seasonId: Id;
  initialDate: Day | null;
  finalDate: Day | null;
  active: boolean;
  forTeam: boolean;
  tutorNumber: number;
  sections: Id[];
  image: ImageValue | null;
  private: boolean;
  privateData: { roles: RoleCode[]; teams: AccessTeamEntry[]; dates: BirthYearRange[] };
  prices: PriceLineValues[];
  childInscriptions: RegistrationName[];
  optionalChildInscriptionsGroups: ChildGroupValues[];
}

/** Reads a stored registration, or starts a new one, which is visible. What an older record lacks is off or empty. */
export function registrationValues(
  record: Partial<InscriptionRecord>,
  teams: AccessTeamEntry[] = [],
  picture = '',
): RegistrationValues {
  return {
    title: record.title ?? '',
    description: record.description ?? '',
    seasonId: record.seasonId ?? '',
    initialDate: storedDay(record.initialDate),
    finalDate: storedDay(record.finalDate),
    active: record.active ?? !record.id,
    forTeam: record.forTeam ?? false,
    tutorNumber: record.tutorNumber ?? 0,
    sections: record.sections ?? [],
    image: record.inscriptionImage ? { value: picture } : null,
    private: record.private ?? false,
    privateData: { roles: record.privateData?.roles ?? [], teams, dates: record.privateData?.dates ?? [] },
    prices: record.inscriptionPrice ?? [],
    childInscriptions: record.childInscriptions ?? [],
    optionalChildInscriptionsGroups: (record.childInscriptionsGroups ?? []).map(childGroupValues),
  };
}

/** Older records hold their teams whole. */
export const teamIdsOf = ({ privateData }: Partial<InscriptionRecord>): Id[] =>
  (privateData?.teams ?? []).map((team: Id | { id: Id }) => (typeof team === 'object' ? team.id : team));

export function childGroupValues(group: Partial<OptionalGroup>): ChildGroupValues {
  const { id = null, title = '', description, min = null, max = null, childInscriptionsOptional: members } = group;
  const limits = { showMin: min !== null, showMax: max !== null, min: min ?? 0, max: max ?? 0 };
  return { id, title, description: description ?? '', ...limits, members: members ?? [] };
}

/** Returns a bound of a group, kept between 0 and the number of its members and on its own side of the other bound. */
export function boundOf(which: 'min' | 'max', group: ChildGroupValues): number {
  const value = Math.max(Math.min(Math.trunc(group[which] ?? 0), group.members.length), 0);
  if (which === 'min') return group.showMax ? Math.min(value, group.max ?? 0) : value;
  // After a removal the minimum may still exceed the members; it follows the maximum down.
  return group.showMin ? Math.max(value, Math.min(group.min ?? 0, group.members.length)) : value;
}

export function childrenOf(
  values: Pick<RegistrationValues, 'childInscriptions' | 'optionalChildInscriptionsGroups'>,
): Pick<InscriptionFields, 'childInscriptions' | 'childInscriptionsOptionalGroups'> {
  return {
    childInscriptions: values.childInscriptions.map(({ id }) => id),
    childInscriptionsOptionalGroups: values.optionalChildInscriptionsGroups.map((group) => ({
      id: group.id,
      title: group.title,
      description: group.description,
      max: group.showMax ? (group.max ?? 0) : null,
      min: group.showMin ? (group.min ?? 0) : null,
      childInscriptions: group.members.map(({ id }) => id),
    })),
  };
}

export function privateDataOf({ dates, teams, roles }: RegistrationValues['privateData']): InscriptionPrivateData {
  return { dates, teams: teams.map(({ id }) => id), roles };
}

export function inscriptionDefinition(
  values: RegistrationValues,
  questions: InscriptionQuestions,
  conditions: ConditionLink[],
): InscriptionDefinition {
  const { title, description, seasonId, initialDate, finalDate, active, forTeam, tutorNumber, sections, image } =
    values;
  return {
    inscription: {
      ...childrenOf(values),
      private: values.private,
      ...(values.private && { privateData: privateDataOf(values.privateData) }),
      ...{ title, description, seasonId },
      ...(initialDate && { initialDate }),
      ...(finalDate && { finalDate }),
      ...{ active, forTeam, tutorNumber, sections },
    },
    ...(image?.filename && { image: { file: image.value, filename: image.filename } }),
    ...questions,
    inscriptionPrices: [],
    inscriptionRelationCheckForms: conditions,
  };
}
