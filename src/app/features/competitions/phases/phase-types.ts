/**
 * Pairs each phase type's id with its translation key.
 */
export const phaseTypes = [
  { id: 'league', name: 'module.competition.league' },
  { id: 'playoff', name: 'module.competition.playoff' },
];
