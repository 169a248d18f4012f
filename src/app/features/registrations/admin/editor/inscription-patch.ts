import type { Id, InformativePrice, InscriptionPatch } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { changedFields, removedIds } from '@shared/forms/changes';
import type { CustomSection } from '../builder/custom/custom-sections';
import type { FieldTables } from '../builder/fields/field-tables';
import { schemasOf } from '../builder/registration-draft';
import type { GeneralData, WholeRegistration } from '../builder/registration-draft';
import { childrenOf, privateDataOf } from '../builder/registration-values';
import type { PriceLineValues } from '../builder/registration-values';

const dates = ['initialDate', 'finalDate'] as const;
const plainFields = [
  'title',
  'description',
  'seasonId',
  ...dates,
  'active',
  'forTeam',
  'tutorNumber',
  'sections',
  'private',
] as const;

/**
 * What a save changes in the stored registration. A member that is sent takes the place of the stored one, so `values`
 * holds the user's changes on top of what is stored now. The access rules of a private registration and the lists of its
 * children are always sent whole. A cleared date is sent as null.
 */
export function generalDataPatch(stored: GeneralData, values: GeneralData): InscriptionPatch {
  const wanted = {
    ...values,
    prices: withKnownIds(stored.prices, values.prices),
    optionalChildInscriptionsGroups: withKnownIds(
      stored.optionalChildInscriptionsGroups,
      values.optionalChildInscriptionsGroups,
    ),
  };
  const changed = changedFields(stored, wanted);
  const pricesAdded = changedPrices(stored.prices, wanted.prices);
  const pricesDeleted = removedIds(stored.prices, wanted.prices);
  return {
    inscription: {
      ...Object.fromEntries(plainFields.filter((name) => name in changed).map((name) => [name, wanted[name]])),
      ...(wanted.private && { private: true, privateData: privateDataOf(wanted) }),
      ...childrenOf(wanted),
      childInscriptionsOptionalGroupsDeleted: removedIds(
        stored.optionalChildInscriptionsGroups,
        wanted.optionalChildInscriptionsGroups,
      ),
    },
    ...(wanted.image?.filename && { image: { file: wanted.image.value, filename: wanted.image.filename } }),
    ...(stored.image && !wanted.image && { imageDelete: true }),
    ...(pricesAdded.length > 0 && { inscriptionPricesAdd: pricesAdded }),
    ...(pricesDeleted.length > 0 && { inscriptionPricesDelete: pricesDeleted }),
  };
}

/** As above, with the whole form. Here, a cleared date goes in `inscriptionDelete`. */
export function formPatch(stored: WholeRegistration, wanted: WholeRegistration, tables: FieldTables): InscriptionPatch {
  refuseRepeatedNames(wanted.customSections);
  const patch = generalDataPatch(stored, wanted);
  for (const date of dates.filter((name) => patch.inscription[name] === null)) {
    delete patch.inscription[date];
    patch.inscriptionDelete = { ...patch.inscriptionDelete, [date]: true };
  }
  const links = wanted.conditions.map(({ id, required }) => ({ inscriptionCheckFormId: id, required }));
  const unlinked = removedIds(stored.conditions, wanted.conditions);
  return {
    ...patch,
    ...schemasOf(tables, wanted),
    ...(links.length > 0 && { inscriptionRelationCheckFormsAdd: links }),
    ...(unlinked.length > 0 && { inscriptionRelationCheckFormsDelete: unlinked }),
  };
}

/** The platform stores sections and their fields by name. A colleague may have taken one that the user has typed. */
function refuseRepeatedNames(sections: CustomSection[]): void {
  const lists = [sections.map(({ title }) => title)];
  for (const { customFields } of sections) lists.push(customFields.map(({ name }) => name));
  const name = lists.flatMap((names) => names.filter((name, place) => names.indexOf(name) < place)).at(0);
  if (name) throw new Refused({ text: 'module.registrations.name_taken_meanwhile', values: { name } });
}

/** New rows are always at the end, so the changed stored prices come first. */
function changedPrices(stored: PriceLineValues[], lines: PriceLineValues[]): InformativePrice[] {
  const isStored = ({ id, description, price }: PriceLineValues) =>
    stored.some((old) => old.id === id && old.description === description && old.price === price);
  return lines
    .filter((line) => !isStored(line))
    .map(({ id, description, price }) => ({ description, price: price ?? 0, ...(id !== null && { id }) }));
}

/** An entry that somebody has removed, and that is to stay all the same, is a new one. */
const withKnownIds = <Entry extends { id: Id | null }>(stored: readonly Entry[], entries: readonly Entry[]): Entry[] =>
  entries.map((entry) => (stored.some(({ id }) => id === entry.id) ? entry : { ...entry, id: null }));
