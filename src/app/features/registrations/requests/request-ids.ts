/*
 * Turns the single, listed or missing ids of a merged record into plain lists.
 */
import type { Id, MergedInscriptionData } from '@core/records';

export const requestIdsOf = ({ id }: MergedInscriptionData): Id[] => [id ?? []].flat();
export const inscriptionIdsOf = ({ inscriptionIds, inscriptionId }: MergedInscriptionData): Id[] =>
  inscriptionIds ?? (inscriptionId ? [inscriptionId] : []);
