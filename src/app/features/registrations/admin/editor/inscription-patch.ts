import type { ConditionLink, Id, InformativePrice, InscriptionPatch, InscriptionQuestions } from '@core/records';
import { childrenOf, privateDataOf } from '../builder/registration-values';
import type { PriceLineValues, RegistrationValues } from '../builder/registration-values';

const dates = ['initialDate', 'finalDate'] as const;
/** `sections` counts as changed once its select has made a new list. */
const sentIfChanged = [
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

/** The changes of the general data tab. A cleared date is sent as null. */
export function generalDataPatch(loaded: RegistrationValues, values: RegistrationValues): InscriptionPatch {
  const changed = sentIfChanged.filter((key) => values[key] !== loaded[key]);
  const pricesAdded = changedPrices(loaded.prices, values.prices);
  const pricesDeleted = removedIds(loaded.prices, values.prices);
  return {
    inscription: {
      ...Object.fromEntries(changed.map((key) => [key, values[key]])),
      ...(values.private && { private: true, privateData: privateDataOf(values) }),
      ...childrenOf(values),
      childInscriptionsOptionalGroupsDeleted: removedIds(
        loaded.optionalChildInscriptionsGroups,
        values.optionalChildInscriptionsGroups,
      ),
    },
    ...(values.image?.filename && { image: { file: values.image.value, filename: values.image.filename } }),
    ...(loaded.image && !values.image && { imageDelete: true }),
    ...(pricesAdded.length > 0 && { inscriptionPricesAdd: pricesAdded }),
    ...(pricesDeleted.length > 0 && { inscriptionPricesDelete: pricesDeleted }),
  };
}

/** The changes of the form tab. Schemas and condition links go whole; a cleared date goes in `inscriptionDelete`. */
export function formPatch(
  loaded: RegistrationValues,
  values: RegistrationValues,
  questions: InscriptionQuestions,
  { links, unlinked }: { links: ConditionLink[]; unlinked: Id[] },
): InscriptionPatch {
  const patch = generalDataPatch(loaded, values);
  for (const date of dates.filter((key) => patch.inscription[key] === null)) {
    delete patch.inscription[date];
    patch.inscriptionDelete = { ...patch.inscriptionDelete, [date]: true };
  }
  return {
    ...patch,
    ...questions,
    ...(links.length > 0 && { inscriptionRelationCheckFormsAdd: links }),
    ...(unlinked.length > 0 && { inscriptionRelationCheckFormsDelete: unlinked }),
  };
}

/** New rows are always at the end, so the changed stored prices come first. */
function changedPrices(loaded: PriceLineValues[], lines: PriceLineValues[]): InformativePrice[] {
  const isStored = ({ id, description, price }: PriceLineValues) =>
    loaded.some((old) => old.id === id && old.description === description && old.price === price);
  return lines
    .filter((line) => !isStored(line))
    .map(({ id, description, price }) => ({ description, price: price ?? 0, ...(id !== null && { id }) }));
}

function removedIds(loaded: { id: Id | null }[], kept: { id: Id | null }[]): Id[] {
  return loaded.flatMap(({ id }) => (id === null || kept.some((item) => item.id === id) ? [] : id));
}
