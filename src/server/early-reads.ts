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
  [/^admin\/(teams(\/list)?|calendar(\/view)?)$/, '/seasons?type=SAP', '/clubs/{club}/sport_sections'],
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

/** Stands as text in the page's source, so it uses nothing from outside. */
function readEarly(api: string, reads: string[], texts?: string): void {
  try {
    const { token, me } = JSON.parse(localStorage.getItem('currentUser')!) as { token?: string; me?: { id: string } };
    const named = document.querySelector<HTMLMetaElement>('meta[name=clubId]')?.content;
    const club = named || sessionStorage.getItem('current_club_id') || localStorage.getItem('current_club_id');
    if (!token || !me || !club) return;
    const link = { rel: 'modulepreload', href: texts };
    if (texts) document.head.append(Object.assign(document.createElement('link'), link));
    const headers = {
      Accept: 'application/json, text/plain, */*',
      'Cache-Control': 'no-cache',
      'Access-Control-Allow-Origin': '*',
      Authorization: token,
    };
    const send = (address: string, body?: string) => {
      const request = new Request(address, { method: body ? 'POST' : 'GET', body, headers });
      if (body) request.headers.set('Content-Type', 'application/json');
      return fetch(request).then((response) =>
        response.text().then((text) => ({ status: response.status, body: JSON.parse(text || 'null') as unknown })),
      );
    };
    window.earlyReads = new Map(
      reads.map((read) => {
        const [path, body] = read.replace('{club}', club).replace('{me}', me.id).split(' ');
        const answer = send(api + path, body);
        return [[token, api + path, body ?? ''].join(' '), answer.catch(() => undefined)];
      }),
    );
  } catch {
    // Nobody is signed in.
  }
}

/**
 * Returns the script by which a page that the browser draws asks the platform for what it reads first. The application
 * would do so only once its own scripts have arrived. It takes over the answers to exactly what it would have asked for, so
 * a read too many is only sent in vain.
 */
export function earlyReads(address: string, texts?: string): string {
  const values = [environment.api.URL, readsOf(address), texts].map((value) => JSON.stringify(value));
  return `<script>(${readEarly.toString()})(${values.join()})</script>`;
}
