/*
 * Gives the absence of a team an id of its own.
 */
import type { Id } from '@core/records';

export const noTeam: Id = '-1';
