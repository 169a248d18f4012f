import { environment } from '@environments/environment';

/** The first rows of a list that nobody has filtered. */
const firstRows = '{"limit":20,"offset":0,"filter":{}}';

const ofEveryPage = [
  '/clubs/{club}',
  '/clubs/{club}/color',
  '/clubs/{club}/config/language/all',
  '/clubs/{club}/user/{me}/permissions',
];

/** A browser sends six requests at a time, and this one can wait for the page's own. */
const last = '/sports';

/** What the pages that are opened most read first. A POST has its body behind the address. */
const ofPages: [path: RegExp, ...reads: string[]][] = [
  [/^admin\/accounting\/transactions(\/all)?$/, `/clubs/{club}/filter/tableModel/Transactions ${firstRows}`],
  [/^admin\/registrations\/requests$/, `/clubs/{club}/filter/tableModel/InscriptionRequest ${firstRows}`],
  [
    /^admin\/teams(\/list)?$/,
    '/seasons?type=SAP',
    '/clubs/{club}/sport_sections',
    '/clubs/{club}/teamsForTable?seasonId={season}&visibility=all',
  ],
  [
    /^admin\/calendar(\/view)?$/,
    '/seasons?type=SAP',
    '/clubs/{club}/sport_sections',
    '/clubs/{club}/teams?seasonId={season}&visibility=all&sectionId={section}',
    '/games?clubId={club}&teams={teams}&from={from}&to={to}&expand=localTeam,localTeam.club,visitorTeam,visitorTeam.club,organization,group',
    '/clubs/{club}/calendar/events/optimize/final?type=trainings&teams={teams}&start={from}&end={to}',
    '/clubs/{club}/users_birthday?from={from}&to={to}&private=true',
  ],
  [
    /^team\/([^/]+)\/attendance\/([^/]+)\/create$/,
    '/clubs/{club}/teams/$1',
    '/clubs/{club}/calendar/event/$2/$1',
    '/clubs/{club}/team/$1/training/$2',
    '/clubs/{club}/teams/$1/players',
  ],
];

function readsOf(address: string): string[] {
  const path = address.replace(/^\/[^/]+\//, '');
  const ofPage = ofPages.find(([page]) => page.test(path));
  if (!ofPage) return [...ofEveryPage, last];
  const [page, ...reads] = ofPage;
  return [...ofEveryPage, ...reads.map((read) => path.replace(page, read)), last];
}

interface Season {
  id: string;
  start: string;
  end: string;
}

interface Sections {
  rows: { id: string }[];
}

interface Team {
  teamId: string;
}

interface Club {
  clubConfig?: { season?: Season };
}

/** Stands as text in the page's source, so it uses nothing from outside. */
function readEarly(api: string, reads: string[], month: string[], texts?: string): void {
  try {
    const { token, me } = JSON.parse(localStorage.getItem('currentUser')!) as { token?: string; me?: { id: string } };
    const club = sessionStorage.getItem('current_club_id') || localStorage.getItem('current_club_id');
    if (!token || !me || !club) return;
    const link = { rel: 'modulepreload', href: texts };
    if (texts) document.head.append(Object.assign(document.createElement('link'), link));

    const early = new Map<string, Promise<Response>>();
    const send = window.fetch;
    const headers = {
      Accept: 'application/json, text/plain, */*',
      'Cache-Control': 'no-cache',
      'Access-Control-Allow-Origin': '*',
      Authorization: token,
    };
    const ask = (read: string) => {
      const [path, body] = read.replace('{club}', club).replace('{me}', me.id).split(' ');
      const request = new Request(api + path, { method: body ? 'POST' : 'GET', body, headers });
      if (body) request.headers.set('Content-Type', 'application/json');
      const answer = send(request);
      early.set([token, api + path, body ?? ''].join(' '), answer);
      answer.catch(() => undefined);
      return answer;
    };
    // Each answer serves once, for the same user. After a write or a while, it may be out of date.
    window.fetch = (address, options) => {
      const key = [new Headers(options?.headers).get('Authorization'), address, options?.body ?? ''].join(' ');
      const answer = performance.now() < 20_000 ? early.get(key) : undefined;
      early.delete(key);
      if (answer) return answer.catch(() => send(address, options));
      if ((options?.method ?? 'GET') !== 'GET') early.clear();
      return send(address, options);
    };

    const [ofSeason, ofMonth] = ['{season}', '{from}'].map((part) => reads.filter((read) => read.includes(part)));
    const first = new Map(
      reads.filter((read) => ![...ofSeason, ...ofMonth].includes(read)).map((read) => [read, ask(read)]),
    );
    if (!ofSeason.length) return;
    const bodyOf = <Body>(answer?: Promise<Response>) =>
      answer!.then((response) => response.clone().json() as Promise<Body>);
    // Once the application has taken an answer, it asks by itself for what depends on it.
    const isTaken = (answer?: Promise<Response>) => ![...early.values()].includes(answer!);
    const seasonsAnswer = first.get('/seasons?type=SAP');
    Promise.all([
      bodyOf<Club>(first.get('/clubs/{club}')),
      bodyOf<Season[]>(seasonsAnswer),
      bodyOf<Sections>(first.get('/clubs/{club}/sport_sections')),
    ])
      .then(([{ clubConfig }, seasons, { rows }]) => {
        // Such a page opens on the season that the club has chosen, else on the running one.
        const isRunning = ({ start, end }: Season) => Date.parse(start) <= Date.now() && Date.now() < Date.parse(end);
        const season = clubConfig?.season ?? seasons.find(isRunning);
        if (!season || isTaken(seasonsAnswer)) return;
        const teamAnswers = ofSeason.flatMap((read) => {
          const sections = read.includes('{section}') ? rows : [{ id: '' }];
          return sections.map(({ id }) => ask(read.replace('{season}', season.id).replace('{section}', id)));
        });
        // A phone lists the days of one month by its own clock. A wide calendar shows some days of the months around it, too.
        if (!ofMonth.length || innerWidth >= 568 || new Date(month[0]).getHours()) return;
        return Promise.all(teamAnswers.map((answer) => bodyOf<Team[]>(answer))).then((lists) => {
          const teams = lists.flat().map(({ teamId }) => teamId);
          if (!teams.length || isTaken(teamAnswers[0])) return;
          const [from, to] = month.map(encodeURIComponent);
          for (const read of ofMonth) {
            void ask(read.replace('{teams}', teams.join()).replace('{from}', from).replace('{to}', to));
          }
        });
      })
      .catch(() => undefined);
  } catch {
    // Nobody is signed in.
  }
}

/**
 * Returns the script by which a page that the browser draws asks the platform for what it reads first. The application
 * would do so only once its own scripts have arrived. It gets the answers to exactly what it asks for, so a read too many is
 * only sent in vain.
 */
export function earlyReads(address: string, texts?: string): string {
  // This month by the platform's clock, which is also that of nearly all phones.
  const today = new Date();
  const month = [0, 1].map((later) => new Date(today.getFullYear(), today.getMonth() + later));
  const values = [environment.api.URL, readsOf(address), month, texts].map((value) => JSON.stringify(value));
  return `<script>(${readEarly.toString()})(${values.join()})</script>`;
}
