import type { Id } from '@core/records';

/** Which requests of an order to validate and which to reject. It travels as JSON in the route parameter `inscriptions`. */
export interface ValidationChoice {
  selected: Id[];
  rejected: { id: Id; inscriptionId: Id }[];
}

const isId = (id: unknown) => (typeof id === 'string' || typeof id === 'number') && /^[\w-]+$/.test(String(id));

/** Anyone can write a URL, so a list with anything but ids is read as empty. */
export function readValidationChoice(parameter: string | null | undefined): ValidationChoice {
  try {
    const { selected = [], rejected = [] } = JSON.parse(parameter ?? '') as Partial<ValidationChoice>;
    return {
      selected: selected.every(isId) ? selected : [],
      rejected: rejected.every(({ id, inscriptionId }) => isId(id) && isId(inscriptionId)) ? rejected : [],
    };
  } catch {
    return { selected: [], rejected: [] };
  }
}
