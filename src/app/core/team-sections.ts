import type { Id } from './records';

/**
 * Puts a list's teams under the names of their sections, if the club has several: each may have a team of the same name.
 */
export function underSections<Team extends object>(
  teams: readonly (Team & { sectionId: Id | null })[],
  sections: readonly { id: Id; name: string }[] = [],
): (Team & { heading?: string })[] {
  if (sections.length < 2) return [...teams];
  const known = new Set<Id | null>(sections.map(({ id }) => id));
  return [
    ...sections.flatMap(({ id, name }) =>
      teams.filter(({ sectionId }) => sectionId === id).map((team) => ({ ...team, heading: name })),
    ),
    ...teams.filter(({ sectionId }) => !known.has(sectionId)),
  ];
}
