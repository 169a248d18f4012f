import { db, perWorld } from './store.ts';

/** How records lack a member: it is left out, or null. */
export type Lack = 'missing' | 'null';

/** Null unless the clubs of this world are older than the newest members of their records. */
const age = perWorld(() => ({ lack: null as Lack | null }));

/** What these members mean while a record lacks them. All others are off, empty or none. */
const meanings: Record<string, unknown> = {
  index: true,
  allowTransfer: true,
  allowDom: true,
  allowStripe: true,
  allowRedsys: true,
  allowGlobaTalent: true,
  calendar: 'active',
  displayType: 'stack',
  order: 0,
};

export function makeOld(lack: Lack): void {
  age().lack = lack;
  // Nobody has put the banners in order.
  for (const banner of db.banners) banner.order = 0;
  // Only a team that is shown says so. This one plays in the school league.
  db.teams.find(({ id }) => id === '15')!.visibility = false;
  // Nobody has planned the games of this one yet.
  db.games = db.games.filter(({ localTeamId, visitorTeamId }) => ![localTeamId, visitorTeamId].includes('14'));
  for (const { record, permissions } of db.clubs) {
    // These settings have never been saved.
    record.sponsorsConfig = { displayType: 'stack', visibility: true, showCategory: false };
    for (const roles of Object.values(permissions)) for (const role in roles) Object.assign(roles, { [role]: false });
  }
}

/** Leaves out of a response whatever its records would also mean without it. */
export function asOldClub(answer: unknown): unknown {
  const { lack } = age();
  return lack ? withoutMeaningless(answer, lack) : answer;
}

function withoutMeaningless(value: unknown, lack: Lack): unknown {
  if (Array.isArray(value)) return value.map((item) => withoutMeaningless(item, lack));
  if (typeof value !== 'object' || value === null) return value;
  const members = Object.entries(value).map(([name, member]) => [name, withoutMeaningless(member, lack)] as const);
  // A site shows its sponsors until the club hides them.
  const isShown = (name: string) => name === 'visibility' && 'displayType' in value;
  const kept = members.filter(([name, member]) => !(isShown(name) ? member : saysNothing(name, member)));
  const lacking = lack === 'null' ? members.map(([name]) => [name, null]) : [];
  return Object.fromEntries([...lacking, ...kept]);
}

function saysNothing(name: string, value: unknown): boolean {
  if (name in meanings) return value === meanings[name];
  // A person may be forbidden what their role may do.
  if (['PUB', 'COM', 'NTF'].includes(name) && value === false) return false;
  // The club's pictures have an endpoint of their own.
  if (name === 'clubImages' || name === 'jerseys') return true;
  if (name === 'coin') return (value as { iso?: string })?.iso === 'EUR';
  // A schema always lists the fields that it requires.
  if (typeof value === 'object' && value !== null) return name !== 'required' && !Object.keys(value).length;
  return [null, '', false, 'blocked'].includes(value as null);
}
