/*
 * Sends real requests through the backend to a local HTTP server that lives for one request, and
 * compares the response or error that comes out. `read` replaces the inherited fetch handler with
 * a fixed answer, so a body of "fetched" shows that the request was handed on to it. The path
 * matters throughout, since it decides how large a body may be, whether photos are left out and
 * which personal fields remain.
 */
import { FetchBackend, HttpRequest, HttpResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { lastValueFrom, of } from 'rxjs';
import { leftOutPhoto } from '../app/core/left-out-photo';
import { NodeHttpBackend } from './node-http-backend';

const { once } = process.getBuiltinModule('node:events');
const { createServer } = process.getBuiltinModule('node:http');
const { gzipSync } = process.getBuiltinModule('node:zlib');

/**
 * 1.6 million characters of base64, so a single photo exceeds the limit of 1,048,576, yet two of
 * them stay below the 16 MiB allowed for a web page.
 */
const longPhoto = `data:image/jpeg;base64,${'/9j+'.repeat(400_000)}==`;
/**
 * JSON writes the double quote after the first photo as \" and leaves the single quote after the
 * second bare, so both endings of the photo pattern are met.
 */
const pageWith = (photo: string) => ({ html: `<p>Obras</p><img src="${photo}" alt="1"><img src='${photo}'>Fin` });

async function read(answer: RequestListener, path = '/club'): Promise<unknown> {
  // Port 0 lets the system pick a free one.
  const server = createServer(answer).listen(0, '127.0.0.1');
  await once(server, 'listening');
  vi.spyOn(FetchBackend.prototype, 'handle').mockReturnValue(of(new HttpResponse({ body: 'fetched' })));
  TestBed.configureTestingModule({ providers: [NodeHttpBackend] });
  const request = new HttpRequest('GET', `http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`);
  // An error becomes the result, so one matcher serves successes and failures.
  const outcome = await lastValueFrom(TestBed.inject(NodeHttpBackend).handle(request)).catch((error: unknown) => error);
  server.close();
  return outcome;
}

it.each<[string, RequestListener, object]>([
  ['JSON', (_, out) => out.end('{"name":"Valmarín"}'), { ok: true, body: { name: 'Valmarín' } }],
  ['a zipped body', (_, out) => out.setHeader('Content-Encoding', 'gzip').end(gzipSync('[1]')), { body: [1] }],
  ['an empty body', (_, out) => out.writeHead(204).end(), { ok: true, body: null }],
  ['a refusal', (_, out) => out.writeHead(404).end('{"code":"X"}'), { ok: false, status: 404, error: { code: 'X' } }],
  ['an error page', (_, out) => out.writeHead(502).end('<h1>'), { ok: false, status: 502, error: '<h1>' }],
  ['a redirect', (_, out) => out.writeHead(301, { Location: '/x' }).end(), { body: 'fetched' }],
  ['a lost connection', (_, out) => out.destroy(), { ok: false, status: 0 }],
  ['half a body', (_, out) => out.write('[1', () => out.destroy()), { ok: false, status: 0 }],
  ['a page with photos', (_, out) => out.end(JSON.stringify(pageWith(longPhoto))), { body: pageWith(leftOutPhoto) }],
  [
    'a page with photos and escaped slashes',
    (_, out) => out.end(JSON.stringify(pageWith(longPhoto)).replaceAll('/', '\\/')),
    { body: pageWith(leftOutPhoto) },
  ],
  ['an oversized body', (_, out) => out.end(`"${'x'.repeat(2_000_000)}"`), { ok: false, status: 0 }],
])('the rendering server handles %s', async (_name, answer, expected) => {
  // Every row uses a web page's path. The oversized body of 2,000,002 bytes is therefore read in
  // full, and fails because it has no photo to shorten it.
  expect(await read(answer, '/clubs/1/page/word/54')).toMatchObject(expected);
});

it('leaves no photo out of the news, which the browser does not load again', async () => {
  const news = await read((_, out) => out.end(JSON.stringify(pageWith(longPhoto))), '/clubs/1/publications');
  expect(news).toMatchObject({ ok: false, status: 0 });
});

it('reads no more of a person than public pages show', async () => {
  const person = { id: 7, username: 'ana', biography: 'Hola', birthdate: '2015-03-01', email: 'ana@correo.example' };
  const outcome = await read((_, out) => out.end(JSON.stringify([person])), '/users?username=ana');
  expect(outcome).toMatchObject({ ok: true, body: [{ id: 7, username: 'ana', biography: 'Hola' }] });
  // `toMatchObject` ignores additional properties, so only the text can show that the birth date
  // and address are gone.
  expect(JSON.stringify(outcome)).not.toMatch(/2015|correo/);
});

it("leaves what a team's staff write about its players out of its public page", async () => {
  const player = {
    firstName: 'Ana',
    lastLogin: '2026-12-01',
    playerOne: { number: 7, coachOpinion: 'Le cuesta' },
    userDataSeason: { height: 150, weight: 41250, equipment: { sizeShirt: '12' } },
  };
  // The private fields lie up to three levels deep, beside a number and a height that must stay.
  const roster = await read((_, out) => out.end(JSON.stringify([player])), '/clubs/1/teams/11/players');
  const shown = { firstName: 'Ana', playerOne: { number: 7 }, userDataSeason: { height: 150 } };
  expect(roster).toMatchObject({ body: [shown] });
  expect(JSON.stringify(roster)).not.toMatch(/lastLogin|cuesta|weight|sizeShirt/);
});
