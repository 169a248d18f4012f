import { environment } from '@environments/environment';

/** The first rows of a list that nobody has filtered. */
const firstRows = '{"limit":20,"offset":0,"filter":{}}';

const ofEveryPage = [
  '/clubs/{club}',
  '/clubs/{club}/color',
  '/clubs/{club}/config/language/all',
  '/clubs/{club}/user/{me}/permissions',
  '/sports',
];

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
  [/^admin\/calendar(\/view)?$/, '/seasons?type=SAP', '/clubs/{club}/sport_sections'],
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
  if (!ofPage) return ofEveryPage;
  const [page, ...reads] = ofPage;
  return [...ofEveryPage, ...reads.map((read) => path.replace(page, read))];
}

interface Season {
  id: string;
  start: string;
  end: string;
}

interface Club {
  clubConfig?: { season?: Season };
}

/** Stands as text in the page's source, so it uses nothing from outside. */
function readEarly(api: string, reads: string[], texts?: string): void {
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

    const [first, ofSeason] = [false, true].map((isLater) =>
      reads.filter((read) => read.includes('{season}') === isLater),
    );
    const answers = first.map(ask);
    if (!ofSeason.length) return;
    const bodyOf = (read: string): Promise<unknown> =>
      answers[first.indexOf(read)].then((response) => response.clone().json());
    Promise.all([bodyOf('/clubs/{club}') as Promise<Club>, bodyOf('/seasons?type=SAP') as Promise<Season[]>])
      .then(([{ clubConfig }, seasons]) => {
        // Such a page opens on the season that the club has chosen, else on the running one.
        const isRunning = ({ start, end }: Season) => Date.parse(start) <= Date.now() && Date.now() < Date.parse(end);
        const season = clubConfig?.season ?? seasons.find(isRunning);
        if (season) ofSeason.forEach((read) => void ask(read.replace('{season}', season.id)));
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
  const values = [environment.api.URL, readsOf(address), texts].map((value) => JSON.stringify(value));
  return `<script>(${readEarly.toString()})(${values.join()})</script>`;
}
